using Newtonsoft.Json;

/// <summary>The price list of cosmetics, in crafting currency.</summary>
public sealed class RarityUnlockCosts : Asset
{
    private readonly Dictionary<(Type Kind, RarityUnlockAssetRarityLevel Level), RarityUnlockCost> unlockCostsByType = [];

    public static RarityUnlockCosts Instance => World.Current.Resources.GetRequired<RarityUnlockCosts>();

    public RarityUnlockCost[] unlockCosts { get; init; } = [];

    /// <summary>Null if the table has no row for the asset's kind and rarity.</summary>
    public RarityUnlockCost? GetRarityUnlockAssetCost(RarityUnlockAsset asset) =>
        unlockCostsByType.GetValueOrDefault((asset.GetType(), asset.RarityLevel));

    protected override void OnLoaded()
    {
        foreach (var row in unlockCosts)
        {
            var kind =
                row.rarityUnlockSubtype
                ?? throw new JsonSerializationException($"Unknown RarityUnlockAsset subtype: {row.rarityUnlockSubtypeName}");
            if (!unlockCostsByType.TryAdd((kind, row.rarityLevel), row))
                throw new JsonSerializationException($"there are two rows for {kind.Name} {row.rarityLevel}");
        }
    }
}
