/// <summary>One season of the ladder. It begins when the one before it ends.</summary>
public sealed class RankedSeason
{
    /// <summary>How long before its end a season shows a countdown, in milliseconds.</summary>
    public const long SEASON_END_DISPLAYED_TO_PLAYER = 7 * TimeSpan.MillisecondsPerDay;

    public int SeasonNumber { get; init; }

    public long SeasonEndUtcMillis { get; init; }

    /// <summary>The payout id of the season's card back, which is also the name of its sprite.</summary>
    public string SeasonCardBack { get; init; } = "";

    public bool HasEnded => MillisLeft <= 0;

    private long MillisLeft => SeasonEndUtcMillis - DateTimeExt.UnixTimeMS();

    public bool ShouldDisplaySeasonEnd() => MillisLeft < SEASON_END_DISPLAYED_TO_PLAYER;

    public int GetDaysUntilSeasonEnd() => (int)(MillisLeft / TimeSpan.MillisecondsPerDay);

    public int GetHoursUntilSeasonEnd() => (int)(MillisLeft / TimeSpan.MillisecondsPerHour);
}
