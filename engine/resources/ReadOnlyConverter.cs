using Newtonsoft.Json;

namespace Engine;

/// <summary>The base of JSON converters for content, which is only ever read.</summary>
public abstract class ReadOnlyConverter<T> : JsonConverter<T>
{
    public sealed override bool CanWrite => false;

    public sealed override T? ReadJson(
        JsonReader reader,
        Type objectType,
        T? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) => Read(reader, objectType, serializer);

    public sealed override void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer) => throw new NotSupportedException();

    /// <summary>Reads the value at the reader's current token.</summary>
    protected abstract T? Read(JsonReader reader, Type objectType, JsonSerializer serializer);
}
