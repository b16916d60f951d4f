using Newtonsoft.Json.Linq;

public class StoreConfigTests
{
    [Theory]
    [InlineData(9, "2026-03-01T16:00:00Z", "2026-03-01T15:00:00Z")]
    [InlineData(-8, "2026-03-01T07:00:00Z", "2026-02-28T08:00:00Z")]
    public void TheDealsDayIsTheLocalDayInUtc(int offsetHours, string now, string start)
    {
        var zone = TimeZoneInfo.CreateCustomTimeZone("Test", TimeSpan.FromHours(offsetHours), "Test", "Test");
        var (date, startTime, endTime) = DailyDeals.GetDay(Parse(now), zone);
        (startTime, endTime).ShouldBe((Parse(start).UtcDateTime, Parse(start).UtcDateTime.AddDays(1)));
        date.ShouldBe(DateOnly.FromDateTime(startTime.AddHours(offsetHours)));
    }

    [Fact]
    public void DealsAreDrawnByTheirWeights()
    {
        const int Days = 2000;
        var deals = new DailyDeals { Candidates = [new("seldom", 1), new("never", 0), new("often", 3)] };
        var counts = new Dictionary<string, int>();
        for (var day = 0; day < Days; day++)
        {
            var config = new StoreConfig();
            foreach (var candidate in deals.Candidates)
                config.Products[candidate.Name] = new StoreProductServer();
            deals.Apply(config, DailyDeals.GetDay(Parse("2026-01-01T12:00:00Z").AddDays(day), TimeZoneInfo.Utc));
            var deal = config.Layout.Entries.Single().Id;
            counts[deal] = counts.GetValueOrDefault(deal) + 1;
        }

        counts.Keys.ShouldBe(["seldom", "often"], ignoreOrder: true);
        counts["often"].ShouldBeInRange(Days * 7 / 10, Days * 8 / 10);
    }

    [Theory]
    [InlineData("2026-05-01T10:00:00Z")]
    [InlineData("2026-05-01T10:00:00")]
    [InlineData("2026-05-01T12:00:00+02:00")]
    public void TimesAreReadAsUtcAndAPeriodExcludesItsEnd(string start)
    {
        var product = ReadProduct($$"""  "offers": [{ "startTime": "{{start}}", "endTime": "2026-05-01T12:00:00Z" }]  """);
        var ten = new DateTime(2026, 5, 1, 10, 0, 0, DateTimeKind.Utc);

        DateTime[] times = [ten.AddTicks(-1), ten, ten.AddHours(2)];
        times.Select(time => product.TryGetCurrentOffer(time, out _)).ShouldBe([false, true, false]);
        product.HasChangedSince(ten, ten.AddHours(1)).ShouldBeFalse();
        product.HasChangedSince(ten, ten.AddHours(2)).ShouldBeTrue();
    }

    [Theory]
    [InlineData("en", "Name", "Sub")]
    [InlineData("de", "Titel", null)]
    [InlineData("fr", "Name", "Sub")]
    public void ASubNameIsInTheLanguageOfTheName(string language, string name, string? subName)
    {
        var product = ReadProduct("""  "subName": { "en": "Sub" }  """);
        product.TryGetSubName(language, out var found);
        (product.GetName(language), found).ShouldBe((name, subName));
    }

    private static DateTimeOffset Parse(string time) => DateTimeOffset.Parse(time, null);

    private static StoreProductServer ReadProduct(string members)
    {
        var product = $$"""{ "name": { "en": "Name", "de": "Titel" }, "description": {}, "availability": { "type": 0 }, {{members}} }""";
        var config = new JObject
        {
            ["layout"] = new JObject(),
            ["products"] = new JObject { ["it"] = Json.ParseObject(product) },
        };
        return StoreConfig.FromJson(config).Products["it"];
    }
}
