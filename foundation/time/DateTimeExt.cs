namespace Tarvel;

/// <summary>Whole seconds and milliseconds since 1970. Times are taken as UTC, whatever their kind says.</summary>
public static class DateTimeExt
{
    private static readonly DateTime epoch = DateTime.UnixEpoch;

    public static ulong ToTimestamp(this DateTime value) => (ulong)((value.Ticks - epoch.Ticks) / TimeSpan.TicksPerSecond);

    public static ulong ToTimestampMS(this DateTime value) => (ulong)((value.Ticks - epoch.Ticks) / TimeSpan.TicksPerMillisecond);

    public static DateTime FromTimestampMS(long timestampMs) => epoch.AddTicks(timestampMs * TimeSpan.TicksPerMillisecond);

    /// <summary>The world's <see cref="Clock.UtcNow"/>, which can jump. Measure durations with <see cref="Clock.RealTime"/>.</summary>
    public static int UnixTime() => (int)World.Current.Clock.UtcNow.ToUnixTimeSeconds();

    /// <inheritdoc cref="UnixTime"/>
    public static long UnixTimeMS() => World.Current.Clock.UtcNow.ToUnixTimeMilliseconds();

    /// <summary>
    /// Returns whether a stored time is more than a day ahead. It was then recorded while the computer's date was wrong, and must not
    /// hold anything up until that date comes.
    /// </summary>
    public static bool IsFromWrongDate(long timestampMs) => timestampMs - UnixTimeMS() > TimeSpan.MillisecondsPerDay;
}
