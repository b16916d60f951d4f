using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Everything that the store sells, and how it is arranged.</summary>
public sealed class StoreConfig
{
    [JsonProperty("products", Required = Required.Always)]
    public OrderedDictionary<string, StoreProductServer> Products { get; set; } = [];

    [JsonProperty("layout", Required = Required.Always)]
    public StoreLayoutEntry Layout { get; set; } = new();

    /// <param name="unknownMembers">The content check refuses them, to find typos.</param>
    public static StoreConfig FromJson(JObject json, MissingMemberHandling unknownMembers = MissingMemberHandling.Ignore) =>
        json.ToObject<StoreConfig>(
            new JsonSerializer
            {
                DateTimeZoneHandling = DateTimeZoneHandling.Utc,
                MissingMemberHandling = unknownMembers,
                Converters = { new EnumNameConverter() },
            }
        )!;
}
