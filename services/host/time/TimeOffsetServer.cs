namespace Tarvel.Infrastructure;

/// <summary>
/// Sends the server's time to the <see cref="TimeOffsetClient"/> of every new player entity, and to all of them when the date jumps.
/// </summary>
public sealed class TimeOffsetServer : Component
{
    private const double MaxDeviationSeconds = 1;

    /// <summary>The date when <see cref="Clock.RealTime"/> was 0, as the players know it.</summary>
    private DateTimeOffset sentStartTime;

    private DateTimeOffset StartTime => Clock.UtcNow.AddSeconds(-Clock.RealTime);

    public static void SendCurrentTimeToClient(NetworkEntity entity) =>
        entity.NetworkRPC(nameof(TimeOffsetClient.SetCurrentServerTime), (ulong)DateTimeExt.UnixTimeMS());

    protected override void OnCreated()
    {
        sentStartTime = StartTime;
        NetworkServer.Instance.OnPlayerCreated += SendCurrentTimeToClient;
    }

    protected override void OnUpdate()
    {
        var startTime = StartTime;
        if (Math.Abs((startTime - sentStartTime).TotalSeconds) < MaxDeviationSeconds)
            return;
        sentStartTime = startTime;
        foreach (var connection in NetworkServer.Instance.AllConnectionsSafeDisconnect)
            if (connection.networkEntity is { } player)
                SendCurrentTimeToClient(player);
    }
}
