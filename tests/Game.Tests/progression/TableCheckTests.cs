using Tarvel.Infrastructure;

public sealed class TableCheckTests : IDisposable
{
    private readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("XPCurve.json", "[0, 100, 150", "[0, 100, 0", "XPCurve.json: Order: every level must take some experience")]
    [InlineData("Stamp.json", "\"icon\": \"stamp-owl", "\"icon\": \"owl", "Stamp.json: stamp-owl: there is no picture 'owl'")]
    [InlineData("Stamp.json", "\"payoutId\": \"stamp-snail", "\"payoutId\": \"vip", "Payout with ID: vip exists more than once.")]
    [InlineData("RewardTable.json", "\"craftingcurrency\"", "\"dust\"", "there is no PayoutAsset 'dust'")]
    [InlineData(
        "storeConfig.json",
        "{ \"vip\": 1 }",
        "{ \"vap\": 1 }",
        "storeConfig.json: vip is not sold, because there is no item \"vap\""
    )]
    [InlineData("storeConfig.json", "\"Ever\", \"limit\": 1", "\"Ever\"", "is not sold, because its purchaseLimit has no")]
    [InlineData("storeConfig.json", "\"purchaseLimit\"", "\"purchaseLimits\"", "storeConfig.json: Could not find member 'purchaseLimits'")]
    [InlineData(
        "storeConfig.json",
        "\"offerPrices\": { \"basiccurrency\": ",
        "\"offerPrices\": { \"basiccurrency\": 9",
        "is dearer than the base price"
    )]
    [InlineData("storeConfig.json", "sprite://product-deck-tech", "product-deck-tech", "there is no picture 'product-deck-tech'")]
    [InlineData("storeConfig.json", "\"deck-tech\": {", "\"deck-storm\": {", "'deck-storm' already exists")]
    [InlineData("storeConfig.json", "\"id\": \"stamps\"", "\"id\": \"avatars\"", "storeConfig.json: stamps: nobody can see it")]
    [InlineData("storeMetaConfig.json", "deal-dust", "deal-mud", "storeMetaConfig.json: deal-mud: there is no such product")]
    [InlineData("storeMetaConfig.json", "\"name\"", "\"id\"", "storeMetaConfig.json: Could not find member 'id'")]
    [InlineData("advertConfig.json", "\"targetId\"", "\"id\"", "advertConfig.json: Could not find member 'id'")]
    [InlineData("DeckUnlock.json", "\"deck\": \"Tech\"", "\"deck\": \"AI_Tech\"", "players see only 16 letters of its deck's title")]
    [InlineData("mountain.json", "\"id\": 3018,", "\"id\": 3999,", "mountain.json: Crystal Leech has no picture: describe it")]
    [InlineData(
        "mountain.json",
        "\"id\": 3002,",
        "\"id\": 3002, \"art\": \"3018\",",
        "Brannoch, Tallow and Wick has no picture or no portrait"
    )]
    [InlineData("storeConfig.json", "\"WindowBased\"", "\"Windows\"", "'Windows' is none of Always, WindowBased")]
    [InlineData("MissionDatabase.json", "\"Mountain_Any\"", "\"Mountain\"", "'Mountain' is none of None, Unaligned")]
    [InlineData(
        "MissionDatabase.json",
        "\"MissionCardType\"",
        "\"MissionCard\"",
        "'MissionCard' is none of MissionCardType, MissionDamageType"
    )]
    [InlineData("MissionDatabase.json", "Deal 60 damage", "Deal 80 damage", "DealDamage: its description says another number")]
    [InlineData("MissionDatabase.json", "\"weeklyWeight\": 1", "\"weeklyWeight\": 0", "WeeklyPlay: nobody gets it")]
    [InlineData("MissionDatabase.json", "\"chest-mega\"", "\"deck-storm\"", "WeeklyWin: it comes again and again")]
    public void EachMistakeInATableIsReported(string fileName, string original, string mistake, string expected)
    {
        var content = Application.FindContent();
        foreach (var file in Directory.EnumerateFiles(content, "*.json", SearchOption.AllDirectories))
        {
            var relativePath = Path.GetRelativePath(content, file);
            if (relativePath.StartsWith("pictures", StringComparison.Ordinal))
                continue;
            var copy = new FileInfo(Path.Combine(folder.FullName, relativePath));
            copy.Directory!.Create();
            var text = File.ReadAllText(file);
            File.WriteAllText(copy.FullName, copy.Name == fileName ? text.Replace(original, mistake) : text);
        }
        Directory.CreateSymbolicLink(Path.Combine(folder.FullName, "pictures"), Path.Combine(content, "pictures"));
        using var world = new World();
        using var current = world.Enter();
        world.Application.ContentFolder = folder.FullName;

        TableCheck.Run().ShouldContain(problem => problem.Contains(expected));
    }

    [Fact]
    public void TheGamesTablesHaveNoMistake()
    {
        using var world = new World();
        using var current = world.Enter();
        TableCheck.Run().ShouldBeEmpty();
    }

    [Fact]
    public void ABundleIsOnSaleOnEveryDayOfTheNextTenYears()
    {
        var file = Path.Combine(Application.FindContent(), ServerSystemConfig.changeInProductionSubPath, StoreConfigManager.FileName);
        var store = StoreConfig.FromJson((Newtonsoft.Json.Linq.JObject)Json.ParseObject(File.ReadAllText(file))["config"]!);
        var bundles = store.Products.Where(static pair => pair.Key.StartsWith("bundle-", StringComparison.Ordinal)).ToArray();

        for (var day = new DateTime(2026, 1, 1); day.Year < 2038; day = day.AddDays(1))
            bundles.Count(pair => pair.Value.IsAvailable(day)).ShouldBe(1, $"on {day}");
    }
}
