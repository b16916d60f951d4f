using Tarvel.Infrastructure;

/// <summary>A starter deck as a payout. The onboarding hands over its cards when it is unlocked.</summary>
public sealed class DeckUnlock : UnlockAsset
{
    public required DeckAsset deck { get; init; }

    /// <summary>The main menu presents the deck for this mark.</summary>
    public override string[] UnseenItemKey => ["onboarding", "unlocks", PayoutId];
}
