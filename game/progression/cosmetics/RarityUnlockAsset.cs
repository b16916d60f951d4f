using Tarvel.Infrastructure;

/// <summary>A cosmetic: something that a player shows, and that has no effect on a match.</summary>
public abstract class RarityUnlockAsset : UnlockAsset
{
    public RarityUnlockAssetRarityLevel RarityLevel { get; init; }

    /// <summary>Tells the player how to get it.</summary>
    public string unlockRequirements { get; init; } = "Find it in a chest, or unlock it with Dust.";

    public bool unlockableWithCraftingCurrency { get; init; }

    public bool hiddenWhenNotUnlocked { get; init; }

    /// <summary>Whether every player may use it without unlocking it.</summary>
    public bool IsAlwaysAvailable => RarityLevel == RarityUnlockAssetRarityLevel.ALWAYS_AVAILABLE;

    public abstract override string[] UnseenItemKey { get; }

    public bool IsAvailableIn(InventoryServer inventory) => IsAlwaysAvailable || inventory.HasUnlocked(this);

    public bool IsAvailableIn(InventoryClient inventory) => IsAlwaysAvailable || inventory.IsUnlocked(this);

    protected string[] CreateUnseenItemKey(string family) => ["collections", "collectables", family, PayoutId];
}
