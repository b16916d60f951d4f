/// <summary>What the cosmetics of one kind and rarity cost, and what a duplicate pays.</summary>
public sealed class RarityUnlockCost
{
    /// <summary>The name of the cosmetic's class, such as "Playmat".</summary>
    public string rarityUnlockSubtypeName { get; init; } = "";

    public RarityUnlockAssetRarityLevel rarityLevel { get; init; }

    public int craftingCurrencyCost { get; init; }

    public int craftingCurrencyRefundValue { get; init; }

    /// <summary>Null if no such class exists.</summary>
    public Type? rarityUnlockSubtype =>
        KnownTypes.ThatAre<RarityUnlockAsset>().FirstOrDefault(kind => kind.Name == rarityUnlockSubtypeName);
}
