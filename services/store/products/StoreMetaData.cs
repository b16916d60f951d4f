using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The base of products and layout entries, which carry free-form values for the screens.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class StoreMetaData
{
    [JsonProperty("metaData")]
    protected Dictionary<string, NetworkSerialisableJsonToken>? MetaData { get; set; }

    public bool TryGetMetaDataValue<T>(string key, out T? value)
    {
        var token = MetaData?.GetValueOrDefault(key);
        value = token is null ? default : token.GetValue<T>();
        return token is not null;
    }

    public T? GetMetaDataValueOrDefault<T>(string key) => TryGetMetaDataValue<T>(key, out var value) ? value : default;
}
