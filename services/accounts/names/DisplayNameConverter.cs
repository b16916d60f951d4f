using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Converts a <see cref="DisplayName"/> to an object with "baseName" and "sequenceId".</summary>
public sealed class DisplayNameConverter : JsonConverter<DisplayName>
{
    public override void WriteJson(JsonWriter writer, DisplayName? value, JsonSerializer serializer)
    {
        if (value is null)
            writer.WriteNull();
        else
            value.ToJsonObject().WriteTo(writer);
    }

    public override DisplayName? ReadJson(
        JsonReader reader,
        Type objectType,
        DisplayName? existingValue,
        bool hasExistingValue,
        JsonSerializer serializer
    ) => DisplayName.FromJsonObject(JToken.ReadFrom(reader) as JObject);
}
