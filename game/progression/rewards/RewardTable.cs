/// <summary>What is drawn by chance: the cards of a pack, the missions of a day, the deck of an AI. Tables nest.</summary>
public class RewardTable : Asset
{
    public enum RewardTableType
    {
        Slot,
        Selector,
        WeightedSelector,
        ChanceSlot,
    }

    public RewardTable(string name = "") => Name = name;

    public RewardTableType type { get; set; }

    public RewardTableEntry[] entries { get; set; } = [];

    /// <summary>Draws anew each time that it is gone through.</summary>
    /// <param name="rewardValid">Asked just before an entry would be given.</param>
    public IEnumerable<Reward> GenerateRewards(Func<RewardTableEntry, bool>? rewardValid = null)
    {
        var random = World.Current.Random;
        foreach (var entry in type is RewardTableType.Selector or RewardTableType.WeightedSelector ? PickOne(random, rewardValid) : entries)
        {
            if (entry.dropTableValue is null || rewardValid?.Invoke(entry) == false)
                continue;
            if (type == RewardTableType.ChanceSlot && random.Between(0, 1) > entry.chance)
                continue;
            var quantity = random.Next(entry.minRange, entry.maxRange + 1);
            if (entry.dropTableValue is not RewardTable table)
            {
                yield return new Reward(entry.dropTableValue, quantity);
                continue;
            }
            for (; quantity > 0; quantity--)
                foreach (var reward in table.GenerateRewards(rewardValid))
                    yield return reward;
        }
    }

    private RewardTableEntry[] PickOne(RandomSource random, Func<RewardTableEntry, bool>? rewardValid)
    {
        var roll = random.Between(0, 1);
        var valid = rewardValid is null ? entries : [.. entries.Where(rewardValid)];
        if (valid.Length == 0)
            return [];
        float total = type == RewardTableType.Selector ? valid.Length : valid.Sum(static entry => entry.weight);
        var sum = 0f;
        foreach (var entry in valid)
            if ((sum += (type == RewardTableType.Selector ? 1 : entry.weight) / total) >= roll)
                return [entry];
        return [valid[^1]];
    }
}

/// <summary>One thing that a table may give, in content by its kind: { "card": "Ember", "weight": 3 }.</summary>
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

    public object? dropTableValue { get; set; }

    public int weight { get; set; } = 1;

    public float chance { get; set; } = 1;

    public int minRange { get; set; } = 1;

    public int maxRange { get; set; } = 1;

    public CardAsset card
    {
        init
        {
            type = RewardTableEntryType.Card;
            dropTableValue = value;
        }
    }

    public RewardTable list
    {
        init
        {
            type = RewardTableEntryType.List;
            dropTableValue = value;
        }
    }

    public Playmat playmat
    {
        init
        {
            type = RewardTableEntryType.Payout;
            dropTableValue = value;
        }
    }

    public CardBack cardBack
    {
        init
        {
            type = RewardTableEntryType.Payout;
            dropTableValue = value;
        }
    }
}

/// <summary>What was drawn, and how often.</summary>
public sealed partial class Reward(object? rewardType, int quantity)
{
    public object? rewardType { get; set; } = rewardType;

    public int quantity { get; set; } = quantity;
}
