using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Converts a property to an object whose member "value" is its text form.</summary>
public sealed class PlayerPropertyJsonConverter : JsonConverter<PlayerProperty>
{
    public override void WriteJson(JsonWriter writer, PlayerProperty? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        writer.WritePropertyName("value");
        writer.WriteValue(value?.tokenAsString);
        writer.WriteEndObject();
    }

    public override PlayerProperty ReadJson(
        JsonReader reader,
        Type objectType,
        PlayerProperty? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    )
    {
        var property = new PlayerProperty();
        while (reader.Read() && reader.TokenType != JsonToken.EndObject)
        {
            if (reader.TokenType != JsonToken.PropertyName)
                continue;
            if ((string)reader.Value! == "value")
                property.tokenAsString = reader.ReadAsString();
            else
                reader.Skip();
        }
        return property;
    }
}
