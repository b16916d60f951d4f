using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>One value of a <see cref="PlayerReference"/>. It is stored and sent as text, and converted when it is read.</summary>
[JsonConverter(typeof(PlayerPropertyJsonConverter))]
public sealed class PlayerProperty : NetworkSerialisable
{
    private JValue _token = JValue.CreateNull();

    /// <summary>The text form, such as "True" or "12". Null if there is no value.</summary>
    public string? tokenAsString
    {
        get => _token.Value is null ? null : _token.ToString(CultureInfo.InvariantCulture);
        set => _token = new JValue(value);
    }

    /// <param name="value">A bool, a number or a string.</param>
    public void SetValue<T>(T value) => _token = new JValue(value);

    public T? GetValue<T>() => _token.ToObject<T>();

    public void Serialise(NetworkWriter writer) => writer.Write(tokenAsString);

    public void Deserialise(NetworkReader reader) => tokenAsString = reader.ReadString();
}
