namespace Tarvel.Infrastructure;

/// <summary>The server's date and time as the client knows it, for countdowns. A jump of the local date does not change it.</summary>
public sealed class TimeOffsetClient : NetworkBehaviour
{
    /// <summary>The server's time when <see cref="Clock.RealTime"/> was 0 here. Null until the server has sent its time.</summary>
    private DateTime? serverStartTime;

    /// <summary>How far the local clock is ahead of the server's. Zero until the server has sent its time.</summary>
    public TimeSpan ServerTimeOffset => serverStartTime is null ? TimeSpan.Zero : Clock.UtcNow.UtcDateTime - ServerUtcNow;

    public DateTime ServerUtcNow => serverStartTime?.AddSeconds(Clock.RealTime) ?? Clock.UtcNow.UtcDateTime;

    [NetworkRPC]
    public void SetCurrentServerTime(ulong serverTimeMs) =>
        serverStartTime = DateTimeExt.FromTimestampMS((long)serverTimeMs).AddSeconds(-Clock.RealTime);
}
