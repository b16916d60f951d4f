/// <summary>The products of printed cards that earn tribute points. Players know them as booster cards.</summary>
public sealed class TributeCardsAsset : ScriptableConfig<TributeCardsAsset, TributeCardsAsset.Entry>
{
    public const string DisplayName = "Booster";

    /// <summary>Returns an entry that is not <see cref="Entry.IsValid"/> if the product is not listed.</summary>
    public Entry FindBySku(string? sku) =>
        Array.Find(data, entry => entry.sku == sku) ?? new Entry(sku: null, backgroundInScannedCardList: "");

    /// <param name="sku">The product code, which is also the name of the card's sprite.</param>
    /// <param name="backgroundInScannedCardList">The name of a sprite.</param>
    public sealed record Entry(string? sku, string backgroundInScannedCardList)
    {
        public bool IsValid => !string.IsNullOrEmpty(sku);
    }
}
