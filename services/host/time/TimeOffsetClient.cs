namespace Tarvel.Infrastructure;

/// <summary>The server's clock as the client knows it, for countdowns.</summary>
public sealed class TimeOffsetClient : NetworkBehaviour
{
    /// <summary>How far the local clock is ahead of the server's. Zero until the server has sent its time.</summary>
    public TimeSpan ServerTimeOffset { get; private set; }

    public DateTime ServerUtcNow => Clock.UtcNow.UtcDateTime - ServerTimeOffset;

    [NetworkRPC]
    public void SetCurrentServerTime(ulong serverTimeMs) =>
        ServerTimeOffset = Clock.UtcNow.UtcDateTime - DateTimeExt.FromTimestampMS((long)serverTimeMs);
}
