using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>Other prices for a limited time.</summary>
public sealed class StoreOffer : StorePeriod
{
    [JsonProperty("offerPrices", Required = Required.DisallowNull)]
    private Dictionary<string, int> _offerPrices = [];

    [JsonIgnore]
    public IReadOnlyDictionary<string, int> Prices => _offerPrices;

    public bool TryGetOfferPrice(CurrencyAsset currency, out int price) => _offerPrices.TryGetValue(currency.PayoutId, out price);

    public override void Serialise(NetworkWriter writer)
    {
        base.Serialise(writer);
        writer.WriteMap(_offerPrices);
    }

    public override void Deserialise(NetworkReader reader)
    {
        base.Deserialise(reader);
        _offerPrices = reader.ReadDictionary<string, int>();
    }
}
