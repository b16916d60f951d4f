using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>The products from which the deal of the day is drawn, as "storeMetaConfig.json" lists them.</summary>
public sealed class DailyDeals
{
    public const string FileName = "storeMetaConfig.json";

    /// <summary>The child of the layout's root that the deal replaces.</summary>
    public const string LayoutSlotId = "__daily_deal__";

    [JsonProperty("products", Required = Required.Always)]
    public List<Candidate> Candidates { get; init; } = [];

    /// <summary>The UTC start and end of the day that it is in a time zone.</summary>
    public static (DateTime Start, DateTime End) GetDay(DateTimeOffset now, TimeZoneInfo zone)
    {
        var midnight = TimeZoneInfo.ConvertTime(now, zone).Date;
        return (ToUtc(midnight), ToUtc(midnight.AddDays(1)));

        // TimeZoneInfo.ConvertTimeToUtc would throw where summer time skips midnight.
        DateTime ToUtc(DateTime local) => new DateTimeOffset(local, zone.GetUtcOffset(local)).UtcDateTime;
    }

    /// <summary>Draws a product, puts it on sale from start to end, and gives it its place in the layout.</summary>
    public void Apply(StoreConfig config, DateTime start, DateTime end)
    {
        if (Draw() is not { } productId || !config.Products.TryGetValue(productId, out var product))
            return;
        product.Availability = StoreProductAvailability.CreateAvailabilitySingleWindow(start, end);
        var entry = StoreLayoutEntry.CreateItemLayoutEntry(productId);
        if (!config.Layout.ReplaceEntry(static child => child.Id == LayoutSlotId, entry))
            config.Layout.InsertEntryAtIndex(0, entry);
    }

    private string? Draw()
    {
        var tickets = Candidates
            .SelectMany(static candidate => Enumerable.Repeat(candidate.Name, Math.Max(candidate.Frequency, 0)))
            .ToArray();
        return tickets.Length == 0 ? null : tickets[World.Current.Random.Next(tickets.Length)];
    }

    /// <param name="Name">A product id.</param>
    /// <param name="Frequency">Its weight in the draw.</param>
    public sealed record Candidate(string Name, int Frequency);
}
