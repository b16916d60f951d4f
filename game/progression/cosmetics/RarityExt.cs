public static class RarityExt
{
    public static RarityUnlockAssetRarityLevel ToUnlockAssetRarityLevel(this CardAsset.Rarity rarity) =>
        rarity switch
        {
            CardAsset.Rarity.Common => RarityUnlockAssetRarityLevel.COMMON,
            CardAsset.Rarity.Uncommon => RarityUnlockAssetRarityLevel.UNCOMMON,
            CardAsset.Rarity.Rare => RarityUnlockAssetRarityLevel.RARE,
            CardAsset.Rarity.Mythic => RarityUnlockAssetRarityLevel.MYTHIC,
            _ => throw new InvalidOperationException($"Unsupported rarity: {rarity}"),
        };
}
