/// <summary>A random draw: the cards of a pack, the missions of a day, the deck of an AI. Tables can be nested.</summary>
public class RewardTable : Asset
{
    public RewardTable() { }

    public RewardTable(string name) => Name = name;

    public enum RewardTableType
    {
        /// <summary>Gives every entry.</summary>
        Slot,

        /// <summary>Gives one entry. All are equally likely.</summary>
        Selector,

        /// <summary>Gives one entry, chosen by its weight.</summary>
        WeightedSelector,

        /// <summary>Gives each entry with its own chance.</summary>
        ChanceSlot,
    }

    public RewardTableType type { get; set; }

    public RewardTableEntry[] entries { get; set; } = [];

    /// <summary>Each enumeration of the result is a new draw.</summary>
    /// <param name="rewardValid">Filters the entries, also those of nested tables. It is asked just before an entry would be given.</param>
    public IEnumerable<Reward> GenerateRewards(Func<RewardTableEntry, bool>? rewardValid = null)
    {
        var random = World.Current.Random;
        var candidates = type switch
        {
            RewardTableType.Slot or RewardTableType.ChanceSlot => entries,
            RewardTableType.Selector or RewardTableType.WeightedSelector => PickOne(random, rewardValid),
            _ => [],
        };
        foreach (var entry in candidates)
        {
            if (entry.dropTableValue is null || rewardValid?.Invoke(entry) == false)
                continue;
            if (type == RewardTableType.ChanceSlot && random.Between(0, 1) > entry.chance)
                continue;
            var quantity = random.Next(entry.minRange, entry.maxRange + 1);
            if (entry.dropTableValue is not RewardTable table)
            {
                yield return new Reward((IDataAsset)entry.dropTableValue, quantity);
                continue;
            }
            for (var draw = 0; draw < quantity; draw++)
            {
                foreach (var reward in table.GenerateRewards(rewardValid))
                    yield return reward;
            }
        }
    }

    private RewardTableEntry[] PickOne(RandomSource random, Func<RewardTableEntry, bool>? rewardValid)
    {
        var roll = random.Between(0, 1);
        var valid = rewardValid is null ? entries : [.. entries.Where(rewardValid)];
        if (valid.Length == 0)
            return [];
        float total = valid.Sum(WeightOf);
        var sum = 0f;
        foreach (var entry in valid)
        {
            sum += WeightOf(entry) / total;
            if (sum >= roll)
                return [entry];
        }
        return [valid[^1]];
    }

    private int WeightOf(RewardTableEntry entry) => type == RewardTableType.Selector ? 1 : entry.weight;
}
