public sealed class ResourcesTests : IDisposable
{
    private readonly TempFolder folder = new();
    private readonly Resources resources;

    public ResourcesTests() => resources = new Resources(folder.FullName);

    public void Dispose() => folder.Dispose();

    private enum Rank
    {
        Low,
        High,
    }

    private sealed class Coin : Asset
    {
        public Rank m_Rank { get; init; }
        public int Worth { get; init; }
        public int Double { get; private set; }
        public int Triple => Worth * 3;

        protected override void OnLoaded() => Double = Worth * 2;
    }

    private sealed class Shop : Asset
    {
        public Coin? Currency { get; init; }
        public Coin[] Others { get; init; } = [];
        public Color Paint { get; init; }
        public Curve? Prices { get; init; }
        public Gradient? Sky { get; init; }
    }

    private void Write(string file, string json)
    {
        Directory.CreateDirectory(Path.Combine(folder.FullName, "money"));
        File.WriteAllText(Path.Combine(folder.FullName, "money", file + ".json"), json);
    }

    [Fact]
    public void AssetsReferToEachOtherByNameAndExistOnce()
    {
        Write("Coin", """[{ "name": "gold", "rank": "High", "worth": 10 }, { "name": "tin", "worth": 1 }]""");
        Write(
            "Shop",
            """
            {
                "currency": "gold", "others": ["tin", { "name": "one-off", "worth": 4 }], "paint": "#FF0000",
                "prices": { "keys": [{ "time": 0, "value": 2 }, { "time": 1, "value": 4 }] },
                "sky": { "colors": [{ "time": 0, "color": "#000000" }, { "time": 1, "color": "#FFFFFF" }] }
            }
            """
        );
        var shop = resources.Get<Shop>()!;
        var gold = resources.Get<Coin>("gold")!;
        shop.Currency.ShouldBeSameAs(gold);
        gold.m_Rank.ShouldBe(Rank.High);
        shop.Others.Select(coin => coin.Double).ShouldBe([2, 8]);
        shop.Paint.ShouldBe(Color.Red);
        shop.Prices!.At(0.5f).ShouldBe(3);
        shop.Sky!.At(0.5f).ShouldBe(new Color(0.5f, 0.5f, 0.5f));
        resources.Get<Shop>().ShouldBeSameAs(shop);
        resources.GetAll<Coin>().Select(coin => coin.Name).ShouldBe(["gold", "tin"]);
    }

    [Fact]
    public void AMissingAssetIsNullUntilItsFileExists()
    {
        resources.Get<Shop>().ShouldBeNull();
        resources.Get<Coin>("gold").ShouldBeNull();
        resources.GetAll<Coin>().ShouldBeEmpty();
        Write("Coin", """[{ "name": "gold" }]""");
        resources.Get<Coin>("gold").ShouldNotBeNull();
        resources.Get<Coin>("silver").ShouldBeNull();
    }

    [Fact]
    public void ACopyOfAFolderIsNotReadInsteadOfIt()
    {
        // The order in which the system lists folders is not known, so several copies surround the original.
        string[] folders = ["money (copy)", "money-1", "money-2", "money", "money.bak", "money-3", "money-old"];
        foreach (var name in folders)
        {
            var file = Path.Combine(Directory.CreateDirectory(Path.Combine(folder.FullName, name)).FullName, "Coin.json");
            File.WriteAllText(file, $$"""{ "name": "{{name}}" }""");
        }
        resources.Get<Coin>()!.Name.ShouldBe("money");
    }

    [Theory]
    [InlineData("""[{ "name": "gold", "wroth": 10 }]""", "wroth")]
    [InlineData("""[{ "name": "gold", "rank": "Middle" }]""", "Middle")]
    [InlineData("""[{ "name": "gold" }, { "name": "gold" }]""", "two of the name 'gold'")]
    [InlineData("""[{ "name": "gold" """, "Unexpected end")]
    [InlineData("""["gold"]""", "a Coin is an object")]
    public void AContentErrorNamesItsFile(string json, string reason)
    {
        Write("Coin", json);
        var exception = Should.Throw<InvalidDataException>(() => resources.Get<Coin>("gold"));
        exception.Message.ShouldStartWith(Path.Combine("money", "Coin.json"));
        exception.Message.ShouldContain(reason);

        Write("Shop", """{ "currency": "gold" }""");
        Write("Coin", """[{ "name": "tin" }]""");
        Should.Throw<InvalidDataException>(() => resources.Get<Shop>()).Message.ShouldContain("currency, line 1: there is no Coin 'gold'");
    }
}
