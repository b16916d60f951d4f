using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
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

    /// <summary>The day that it is in a time zone.</summary>
    public static Day GetDay(DateTimeOffset now, TimeZoneInfo zone)
    {
        var midnight = TimeZoneInfo.ConvertTime(now, zone).Date;
        return new Day(DateOnly.FromDateTime(midnight), ToUtc(midnight), ToUtc(midnight.AddDays(1)));

        // TimeZoneInfo.ConvertTimeToUtc would throw where summer time skips midnight.
        DateTime ToUtc(DateTime local) => new DateTimeOffset(local, zone.GetUtcOffset(local)).UtcDateTime;
    }

    /// <summary>Puts the day's product on sale for that day, and gives it its place in the layout.</summary>
    public void Apply(StoreConfig config, Day day)
    {
        if (Draw(day.Date) is not { } productId || !config.Products.TryGetValue(productId, out var product))
            return;
        product.Availability = StoreProductAvailability.CreateAvailabilitySingleWindow(day.Start, day.End);
        var entry = StoreLayoutEntry.CreateItemLayoutEntry(productId);
        if (!config.Layout.ReplaceEntry(static child => child.Id == LayoutSlotId, entry))
            config.Layout.InsertEntryAtIndex(0, entry);
    }

    /// <summary>
    /// Draws the same product for a date on every server and after every restart. Otherwise each restart would let players buy
    /// another deal on the same day.
    /// </summary>
    private string? Draw(DateOnly date)
    {
        var tickets = Candidates
            .SelectMany(static candidate => Enumerable.Repeat(candidate.Name, Math.Max(candidate.Frequency, 0)))
            .ToArray();
        if (tickets.Length == 0)
            return null;
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(date.ToString("O", CultureInfo.InvariantCulture)));
        return tickets[BinaryPrimitives.ReadUInt32LittleEndian(hash) % tickets.Length];
    }

    /// <param name="Name">A product id.</param>
    /// <param name="Frequency">Its weight in the draw.</param>
    public sealed record Candidate(string Name, int Frequency);

    /// <param name="Date">The local date.</param>
    /// <param name="Start">In UTC.</param>
    /// <param name="End">In UTC.</param>
    public readonly record struct Day(DateOnly Date, DateTime Start, DateTime End);
}
