public enum RarityUnlockAssetRarityLevel
{
    ALWAYS_AVAILABLE = 0,
    COMMON = 10,
    UNCOMMON = 20,
    RARE = 30,
    MYTHIC = 40,
}

public static class RarityUnlockAssetRarityLevelExt
{
    public static CardAsset.Rarity ToRarity(this RarityUnlockAssetRarityLevel level) =>
        level switch
        {
            RarityUnlockAssetRarityLevel.COMMON => CardAsset.Rarity.Common,
            RarityUnlockAssetRarityLevel.UNCOMMON => CardAsset.Rarity.Uncommon,
            RarityUnlockAssetRarityLevel.RARE => CardAsset.Rarity.Rare,
            RarityUnlockAssetRarityLevel.MYTHIC => CardAsset.Rarity.Mythic,
            _ => throw new InvalidOperationException($"Unsupported rarity: {level}"),
        };
}
