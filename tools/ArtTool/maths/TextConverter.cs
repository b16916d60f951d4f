/*
 * Lets Json.NET read a type through its own TryParse, as the attributes on Colour and Ramp ask.
 * Writing is switched off, so the serializer falls back to its default output and does not call
 * WriteJson.
 */
using Newtonsoft.Json;

namespace Art;

/// <summary>Converts values that the data files write as one string.</summary>
public sealed class TextConverter<T> : JsonConverter<T>
    where T : IParsable<T>
{
    public override bool CanWrite => false;

    public override T? ReadJson(JsonReader reader, Type objectType, T? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        // JSON null gives a null Ramp, but black for Colour, which is a struct.
        if (reader.Value is null)
            return default;
        // A number is not a string, so it arrives as null and is rejected.
        return T.TryParse(reader.Value as string, null, out var value)
            ? value
            : throw new JsonSerializationException($"{reader.Path}: '{reader.Value}' is not a valid {typeof(T).Name.ToLowerInvariant()}");
    }

    public override void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer) => throw new NotSupportedException();
}
