using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The free-form JSON data of a <see cref="Lobby"/> or a <see cref="LobbyPlayer"/>. The game defines the keys.</summary>
public abstract class MetaDataOwner
{
    public JObject MetaData { get; protected set; } = [];

    /// <summary>Converts a value to JSON. Enumerations become integers, and 64-bit numbers stay numbers.</summary>
    public static JToken ToToken(object? value) =>
        value switch
        {
            null => JValue.CreateNull(),
            JToken token => token,
            string or bool or int or long or ulong or float => new JValue(value),
            Enum member => new JValue(Convert.ToInt64(member, CultureInfo.InvariantCulture)),
            _ => JToken.FromObject(value, new JsonSerializer()),
        };

    public bool HasMetaData(string metaDataKey) => MetaData.ContainsKey(metaDataKey);

    /// <summary>Returns false if the key is missing. Throws if its value cannot be converted.</summary>
    public bool TryGetMetaDataValue<T>(string metaDataKey, out T? metaDataVal)
    {
        var token = MetaData[metaDataKey];
        metaDataVal = token is null ? default : token.ToObject<T>();
        return token is not null;
    }

    /// <summary>Returns the type's default if the key is missing.</summary>
    public T? GetMetaDataValue<T>(string metaDataKey) => TryGetMetaDataValue<T>(metaDataKey, out var value) ? value : default;

    /// <summary>Changes only this copy, and raises no event. <see cref="MatchmakingService"/> changes the data for everyone.</summary>
    public void SetMetaDataValue(string metaDataKey, object? metaDataVal)
    {
        MetaData.Remove(metaDataKey);
        MetaData.Add(metaDataKey, ToToken(metaDataVal));
    }
}
