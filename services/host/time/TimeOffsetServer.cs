namespace Tarvel.Infrastructure;

/// <summary>Sends the server's time to the <see cref="TimeOffsetClient"/> of every new player entity.</summary>
public sealed class TimeOffsetServer : Component
{
    public static void SendCurrentTimeToClient(NetworkEntity entity) =>
        entity.NetworkRPC(nameof(TimeOffsetClient.SetCurrentServerTime), (ulong)DateTimeExt.UnixTimeMS());

    protected override void OnCreated() => NetworkServer.Instance.OnPlayerCreated += SendCurrentTimeToClient;
}
