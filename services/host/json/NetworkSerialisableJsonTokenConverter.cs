/*
 * Keeps the wrapper out of the JSON: the held token is written bare, and a missing wrapper or
 * token becomes null.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Writes a <see cref="NetworkSerialisableJsonToken"/> as the value that it holds.</summary>
public sealed class NetworkSerialisableJsonTokenConverter : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType == typeof(NetworkSerialisableJsonToken);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        ((value as NetworkSerialisableJsonToken)?.Token ?? JValue.CreateNull()).WriteTo(writer);

    /// <summary>
    /// Takes in the whole next value, nested ones included. A JSON null gives a wrapper, not a null
    /// reference.
    /// </summary>
    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) =>
        new NetworkSerialisableJsonToken(JToken.ReadFrom(reader));
}
