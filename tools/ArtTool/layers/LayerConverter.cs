/*
 * Creates the right Layer subclass for a JSON object, chosen by its "draw" key, and fills it from
 * the remaining keys.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Art;

public sealed class LayerConverter : JsonConverter<Layer>
{
    /// <summary>
    /// Keys are lower-case type names, and the lookup is exact: "glow" is found, "Glow" is not.
    /// </summary>
    private static readonly Dictionary<string, Type> Kinds = typeof(Layer)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Layer)))
        .ToDictionary(type => type.Name.ToLowerInvariant());

    public override bool CanWrite => false;

    public override Layer? ReadJson(
        JsonReader reader,
        Type objectType,
        Layer? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    )
    {
        // Taken before Load moves the reader on, so that errors name the place where the layer
        // begins.
        var path = reader.Path;
        var data = Materials.Expand(JObject.Load(reader));
        var type = objectType;
        // A property declared with a concrete layer type needs no "draw" key.
        if (objectType == typeof(Layer))
        {
            var kind = (string?)data["draw"] ?? "body";
            if (!Kinds.TryGetValue(kind, out type))
                throw new JsonSerializationException($"{path}: nothing can draw '{kind}'");
        }
        data.Remove("draw");
        var layer = (Layer)Activator.CreateInstance(type)!;
        using var inner = new JTokenReader(data, path);
        // Populate fills the existing object; deserializing a Layer here would lead back into this
        // converter.
        serializer.Populate(inner, layer);
        return layer;
    }

    public override void WriteJson(JsonWriter writer, Layer? value, JsonSerializer serializer) => throw new NotSupportedException();
}
