using Tarvel.Infrastructure;

public class PackChancesTests(ITestOutputHelper output) : PlayerTest(PlayerProgressExt.OmitGoals)
{
    private const int Openings = 100_000;

    [Theory]
    [InlineData("booster", 2, 1.8, 1.0, 0.2)]
    [InlineData("chest", 0, 0.8, 1 / 6.0, 1 / 30.0)]
    public void OpenedPacksMatchTheChancesOfTheirTable(string payoutId, double common, double uncommon, double rare, double mythic)
    {
        var counts = new Dictionary<IDataAsset, int>();
        var opener = Ada.ServerHalf<PayoutOpener>();
        var currency = Server.Payout<CurrencyAsset>(payoutId);
        Ada.Give(payoutId, Openings);
        for (var batch = 0; batch < Openings / 100; batch++)
        {
            Server.Do(() =>
            {
                for (var i = 0; i < 100; i++)
                    opener.OpenPayout(
                        currency,
                        rewards => rewards.ForEach(reward => counts[reward.rewardType!] = counts.GetValueOrDefault(reward.rewardType!) + 1)
                    );
            });
            Cluster.Step();
        }
        Cluster.Step(frames: 2);

        Ada.Credit(payoutId).ShouldBe(0);
        double[] cardsPerPack = [common, uncommon, rare, mythic];
        foreach (
            var rarity in Server
                .Get(static () => CardsAsset.Instance.AllCards)
                .Where(CardAssetExt.IsCollectable)
                .GroupBy(static card => card.rarity)
        )
        {
            var expected = cardsPerPack[(int)rarity.Key] * Openings;
            var total = rarity.Sum(card => counts.GetValueOrDefault(card));
            output.WriteLine($"{rarity.Key}: {total}, expected {expected:0}");
            ShouldBeNear(total, expected, rarity.Key.ToString());
            foreach (var card in rarity)
                ShouldBeNear(counts.GetValueOrDefault(card), expected / rarity.Count(), card.frontFacingName);
        }
        ShouldBeNear(
            counts.Where(static pair => pair.Key is RarityUnlockAsset).Sum(static pair => pair.Value),
            payoutId == "chest" ? 0.2 * Openings : 0,
            "cosmetics"
        );
    }

    /// <summary>Allows five standard deviations.</summary>
    private static void ShouldBeNear(double count, double expected, string what) => count.ShouldBe(expected, 5 * Math.Sqrt(expected), what);
}
