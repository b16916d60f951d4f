using Tarvel.Infrastructure;

/// <summary>One thing that a table may give. Content names it by its kind: <c>{ "card": "Ember", "weight": 3 }</c>.</summary>
public sealed class RewardTableEntry
{
    public enum RewardTableEntryType
    {
        Card,
        Payout,
        List,
        Mission,
        Deck,
    }

    public RewardTableEntryType type { get; set; }

    /// <summary>A nested <see cref="RewardTable"/>, an <see cref="IDataAsset"/>, or null for nothing.</summary>
    public object? dropTableValue { get; set; }

    public int weight { get; set; } = 1;

    public float chance { get; set; } = 1;

    /// <summary>The least quantity, or number of draws from a nested table.</summary>
    public int minRange { get; set; } = 1;

    public int maxRange { get; set; } = 1;

    public CardAsset card
    {
        init => Set(RewardTableEntryType.Card, value);
    }

    public PayoutAsset payout
    {
        init => Set(RewardTableEntryType.Payout, value);
    }

    public RewardTable list
    {
        init => Set(RewardTableEntryType.List, value);
    }

    public DeckAsset deck
    {
        init => Set(RewardTableEntryType.Deck, value);
    }

    /// <summary>
    /// A nested table of every asset that passes a filter, so that new cards and cosmetics join the packs
    /// automatically.
    /// </summary>
    public RewardFilter anyOf
    {
        init => Set(RewardTableEntryType.List, value.ToTable());
    }

    private void Set(RewardTableEntryType entryType, object value)
    {
        type = entryType;
        dropTableValue = value;
    }
}
