using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Engine;

/// <summary>Reads enum members by name. For an unknown name, the exception lists the known ones.</summary>
public sealed class EnumNameConverter : StringEnumConverter
{
    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        try
        {
            return base.ReadJson(reader, objectType, existingValue, serializer);
        }
        catch (JsonSerializationException exception)
        {
            var names = Enum.GetNames(Nullable.GetUnderlyingType(objectType) ?? objectType);
            throw new JsonSerializationException(
                $"{reader.DescribePosition()}: '{reader.Value}' is none of {string.Join(", ", names)}",
                exception
            );
        }
    }
}
