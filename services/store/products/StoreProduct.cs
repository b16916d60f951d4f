using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>What one purchase grants, and at which price. Texts are by language code, prices and items by payout id. Times are UTC.</summary>
public abstract class StoreProduct : StoreMetaData, NetworkSerialisable
{
    [JsonProperty("name", Required = Required.Always)]
    public Dictionary<string, string> Name { get; set; } = [];

    [JsonProperty("subName")]
    public Dictionary<string, string>? SubName { get; set; }

    [JsonProperty("description", Required = Required.Always)]
    public Dictionary<string, string> Description { get; set; } = [];

    [JsonProperty("packContents")]
    public Dictionary<string, string>? PackContents { get; set; }

    [JsonProperty("basePrice", Required = Required.DisallowNull)]
    public Dictionary<string, int> BasePrice { get; set; } = [];

    /// <summary>Null if a player may buy any number.</summary>
    [JsonProperty("purchaseLimit")]
    public StoreProductPurchaseLimit? PurchaseLimit { get; set; }

    [JsonProperty("items", Required = Required.DisallowNull)]
    public Dictionary<string, int> Items { get; set; } = [];

    /// <summary>A web address, or "sprite://" and the name of a built-in sprite.</summary>
    [JsonProperty("imageUrl")]
    public string ImageUrl { get; set; } = "";

    public abstract void Serialise(NetworkWriter writer);

    public abstract void Deserialise(NetworkReader reader);

    public abstract bool TryGetCurrentOffer(DateTime now, [NotNullWhen(true)] out StoreOffer? storeOffer);

    public abstract bool IsAvailable(DateTime now);

    public string GetName(string language) => Name.In(language);

    public string GetDescription(string language) => Description.In(language);

    public bool TryGetSubName(string language, [NotNullWhen(true)] out string? subName) =>
        LocalisedText.TryGetSubName(Name, SubName, language, out subName);

    public bool TryGetPackContentsString(string language, [NotNullWhen(true)] out string? packContents)
    {
        packContents = PackContents?.InOrNull(language);
        return packContents is not null;
    }

    public bool TryGetBasePrice(CurrencyAsset currency, out int price) => BasePrice.TryGetValue(currency.PayoutId, out price);

    /// <summary>The offer's price if there is one, else the base price. An offer cannot add a currency.</summary>
    public bool TryGetCurrentPrice(CurrencyAsset currency, DateTime now, out int currentPrice)
    {
        if (!TryGetBasePrice(currency, out currentPrice))
            return false;
        if (TryGetCurrentOffer(now, out var offer) && offer.TryGetOfferPrice(currency, out var offerPrice))
            currentPrice = offerPrice;
        return true;
    }

    /// <summary>The currencies that it is sold for. Unknown ids are skipped.</summary>
    public IEnumerable<CurrencyAsset> GetCurrencies()
    {
        foreach (var payoutId in BasePrice.Keys)
        {
            if (PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out CurrencyAsset? currency))
                yield return currency;
        }
    }

    /// <summary>What one purchase grants. Unknown ids are skipped.</summary>
    public IEnumerable<(PayoutAsset Payout, int Count)> GetItems()
    {
        foreach (var (payoutId, count) in Items)
        {
            if (PayoutCatalog.Instance.TryGetPayoutAsset(payoutId, out PayoutAsset? payout))
                yield return (payout, count);
        }
    }

    public int GetItem(PayoutAsset item) => Items.GetValueOrDefault(item.PayoutId);

    /// <summary>Whether the catalog has every item.</summary>
    public bool IsValid() => Items.Keys.All(PayoutCatalog.Instance.Contains<PayoutAsset>);
}
