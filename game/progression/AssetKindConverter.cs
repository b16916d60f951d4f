using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

/// <summary>Reads an object of a content file whose member "kind" names a subclass of <typeparamref name="T"/>.</summary>
internal class AssetKindConverter<T> : JsonConverter<T>
    where T : class
{
    private const string KindKey = "kind";

    public override bool CanWrite => false;

    public override T? ReadJson(JsonReader reader, Type objectType, T? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var path = reader.Path;
        var members = JObject.Load(reader);
        var kindName = (string?)members[KindKey];
        var kind =
            KnownTypes.ThatAre<T>().FirstOrDefault(kind => kind.Name == kindName)
            ?? throw new JsonSerializationException($"{path}: '{kindName}' is no kind of {typeof(T).Name}");
        members.Remove(KindKey);

        var asset = (T)Activator.CreateInstance(kind)!;
        try
        {
            serializer.Populate(members.CreateReader(), asset);
        }
        catch (JsonException exception)
        {
            throw new JsonSerializationException($"{path}: {exception.Message}", exception);
        }
        return asset;
    }

    public override void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer) => throw new NotSupportedException();
}
