using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>A JSON value that can be sent to a client. It arrives as a string value, which <see cref="GetValue"/> converts.</summary>
[JsonConverter(typeof(NetworkSerialisableJsonTokenConverter))]
public sealed class NetworkSerialisableJsonToken : NetworkSerialisable
{
    public NetworkSerialisableJsonToken() { }

    public NetworkSerialisableJsonToken(JToken? token) => Token = token;

    public JToken? Token { get; set; }

    public void SetValue<T>(T value) => Token = value is null ? JValue.CreateNull() : JToken.FromObject(value);

    public T? GetValue<T>() => Token is null ? default : Token.ToObject<T>();

    public void Serialise(NetworkWriter writer) => writer.Write(Token?.ToString());

    public void Deserialise(NetworkReader reader) => Token = new JValue(reader.ReadString());
}
