namespace Tarvel.Infrastructure;

/// <summary>Numbers the days since the Unix epoch and raises <see cref="OnDayRollover"/>. Times are milliseconds, with the offset added.</summary>
public sealed class DailyEventScheduler : MonoSingleton<DailyEventScheduler>
{
    private const long MillisPerDay = 86400000;

    private static readonly Logger logger = Logging.GetLogger(typeof(DailyEventScheduler));

    /// <summary>Every player subscribes. A multicast delegate would copy all the other handlers at each logout.</summary>
    private readonly HashSet<Action<int>> rolloverHandlers = [];

    private long epochTime;

    /// <summary>Raised with the new day, within about a second of its start.</summary>
    public event Action<int> OnDayRollover
    {
        add => rolloverHandlers.Add(value);
        remove => rolloverHandlers.Remove(value);
    }

    /// <summary>Moves the start of the day: with 3600 it starts at 23:00 UTC.</summary>
    public long epochTimeOffsetSeconds { get; init; }

    public long CurrentEpochTime => Clock.UtcNow.ToUnixTimeMilliseconds() + (epochTimeOffsetSeconds * 1000);

    /// <summary>The current day. It goes back only if the date is corrected by more than a day.</summary>
    public int EpochDay => GetEpochDay(epochTime);

    public long NextDayStartTime => GetNextDayStartTime(CurrentEpochTime);

    public long MillisUntilNextEpochDay
    {
        get
        {
            var now = CurrentEpochTime;
            return GetNextDayStartTime(now) - now;
        }
    }

    public static int GetEpochDay(long epochTime) => (int)(epochTime / MillisPerDay);

    public static long GetNextDayStartTime(long currentTime) => (GetEpochDay(currentTime) + 1L) * MillisPerDay;

    public DateTime GetDateTime() => DateTimeExt.FromTimestampMS(CurrentEpochTime);

    protected override void OnCreated()
    {
        epochTime = CurrentEpochTime;
        Run(WatchForRollover());
    }

    /// <summary>Returns the time to keep. After a small step back of the clock, a day must not begin twice.</summary>
    private long Follow(long now) => now < epochTime - MillisPerDay ? now : Math.Max(epochTime, now);

    private IEnumerator<Wait?> WatchForRollover()
    {
        var oneSecond = Wait.RealSeconds(1);
        while (true)
        {
            var oldDay = EpochDay;
            epochTime = Follow(CurrentEpochTime);
            if (EpochDay != oldDay)
            {
                foreach (var handler in rolloverHandlers.ToArray())
                    logger.Raise(handler, EpochDay);
            }
            yield return oneSecond;
        }
    }
}
