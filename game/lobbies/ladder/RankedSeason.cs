/// <summary>
/// One season of the ladder. It begins when the one before it ends. A client passes the server's date and time as the present.
/// </summary>
public sealed class RankedSeason
{
    /// <summary>How long before its end a season shows a countdown, in milliseconds.</summary>
    public const long SEASON_END_DISPLAYED_TO_PLAYER = 7 * TimeSpan.MillisecondsPerDay;

    public int SeasonNumber { get; init; }

    public long SeasonEndUtcMillis { get; init; }

    /// <summary>The payout id of the season's card back, which is also the name of its sprite.</summary>
    public string SeasonCardBack { get; init; } = "";

    private DateTime End => DateTimeExt.FromTimestampMS(SeasonEndUtcMillis);

    public bool HasEnded(DateTime utcNow) => End <= utcNow;

    public bool ShouldDisplaySeasonEnd(DateTime utcNow) => (End - utcNow).TotalMilliseconds < SEASON_END_DISPLAYED_TO_PLAYER;

    public int GetDaysUntilSeasonEnd(DateTime utcNow) => (int)(End - utcNow).TotalDays;

    public int GetHoursUntilSeasonEnd(DateTime utcNow) => (int)(End - utcNow).TotalHours;
}
