namespace Tarvel.Infrastructure;

public class SyncNearbyPlayers<T>(bool isServer) : SyncPlayerReferences<T>(trackChanges: isServer, MAX_NEARBY)
    where T : PlayerReference
{
    public const int MAX_NEARBY = 100;
}

public sealed class SyncNearbyPlayersServer() : SyncNearbyPlayers<PlayerReferenceServer>(isServer: true);

public sealed class SyncNearbyPlayersClient() : SyncNearbyPlayers<PlayerReferenceClient>(isServer: false);
