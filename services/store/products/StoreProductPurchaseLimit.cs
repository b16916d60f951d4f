using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

public enum StoreProductPurchaseLimitType
{
    Ever,
    PerAvailabilityWindow,
}

/// <summary>The most items of a product that one player may buy.</summary>
public sealed class StoreProductPurchaseLimit : NetworkSerialisable
{
    [JsonProperty("type")]
    public StoreProductPurchaseLimitType PurchaseLimitType { get; set; }

    [JsonProperty("limit")]
    public int Limit { get; set; }

    public void Serialise(NetworkWriter writer)
    {
        writer.WriteEnum(PurchaseLimitType);
        writer.Write(Limit);
    }

    public void Deserialise(NetworkReader reader)
    {
        PurchaseLimitType = reader.ReadEnum<StoreProductPurchaseLimitType>();
        Limit = reader.ReadInt32();
    }
}
