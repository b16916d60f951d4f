namespace Tarvel.Infrastructure;

/// <summary>A payout that a player owns once.</summary>
public class UnlockAsset : PayoutAsset
{
    public override PayoutType Type => PayoutType.Other;

    /// <summary>The path that is marked as new when the player gets it, or null for none.</summary>
    public virtual string[]? UnseenItemKey => null;
}
