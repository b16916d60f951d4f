using static RewardTable.RewardTableType;

public class RewardTableTests
{
    [Fact]
    public void EachKindOfTableDrawsByItsOwnRule()
    {
        using var world = new World(randomSeed: 1);
        using var current = world.Enter();
        var (ember, moss) = (Card("Ember"), Card("Moss"));
        RewardTableEntry[] entries =
        [
            new()
            {
                card = ember,
                weight = 1,
                chance = 0.5f,
            },
            new()
            {
                card = moss,
                weight = 3,
                chance = 0,
                minRange = 2,
                maxRange = 2,
            },
        ];

        Names(Slot).ShouldBe("Ember 1, Moss 2");
        Share(Selector, "Ember 1").ShouldBe(0.5, 0.05);
        Share(WeightedSelector, "Ember 1").ShouldBe(0.25, 0.05);
        Share(ChanceSlot, "Ember 1").ShouldBe(0.5, 0.05);
        var nested = new RewardTable
        {
            entries =
            [
                new()
                {
                    list = new RewardTable { entries = entries },
                    minRange = 2,
                    maxRange = 2,
                },
            ],
        };
        nested.GenerateRewards(entry => entry.dropTableValue != ember).Select(static reward => reward.rewardType).ShouldBe([moss, moss]);

        string Names(RewardTable.RewardTableType type) =>
            string.Join(
                ", ",
                new RewardTable { type = type, entries = entries }
                    .GenerateRewards()
                    .Select(static reward => $"{reward.rewardType} {reward.quantity}")
            );

        double Share(RewardTable.RewardTableType type, string outcome) =>
            Enumerable.Range(0, 2000).Count(_ => Names(type) == outcome) / 2000.0;
    }

    private static CardAsset Card(string name) =>
        new()
        {
            id = name.Length,
            frontFacingName = name,
            type = CardAsset.Type.Attack,
        };
}
