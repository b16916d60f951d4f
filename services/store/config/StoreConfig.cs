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

    /// <summary>Returns a line for each mistake that keeps something out of the store.</summary>
    public IEnumerable<string> FindMistakes()
    {
        var catalog = PayoutCatalog.Instance;
        foreach (var (productId, product) in Products)
        {
            foreach (var itemId in product.Items.Keys.Where(id => !catalog.Contains<PayoutAsset>(id)))
                yield return $"{productId} is not sold, because there is no item \"{itemId}\"";
            foreach (var currencyId in product.BasePrice.Keys.Where(id => !catalog.Contains<CurrencyAsset>(id)))
                yield return $"{productId} is not sold for \"{currencyId}\", because there is no such currency";
            if (product.PurchaseLimit is { Limit: < 1 })
                yield return $"{productId} is not sold, because its purchaseLimit has no \"limit\" above 0";
        }
        foreach (var productId in Layout.ListProductIds().Except([.. Products.Keys, DailyDeals.LayoutSlotId]))
            yield return $"the layout names \"{productId}\", but there is no such product";
    }
}
