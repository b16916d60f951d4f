using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The advert of each location on the screens.</summary>
public sealed class AdvertConfig
{
    [JsonProperty("adverts", Required = Required.Always)]
    public Dictionary<string, Advert> Adverts { get; set; } = [];
}
