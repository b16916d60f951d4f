namespace Tarvel.Infrastructure;

public class SyncPlayerReferences<T>(bool trackChanges, int capacity) : SyncArrayWithCapacity<T>(trackChanges, capacity)
    where T : PlayerReference;

public class SyncBlockedPlayers<T>() : SyncPlayerReferences<T>(trackChanges: false, MaxBlockedPlayers)
    where T : PlayerReference
{
    public const int MaxBlockedPlayers = 200;
}

public sealed class SyncBlockedPlayersServer : SyncBlockedPlayers<PlayerReferenceServer>;

public sealed class SyncBlockedPlayersClient : SyncBlockedPlayers<PlayerReferenceClient>;

public class SyncRecentPlayers<T>() : SyncPlayerReferences<T>(trackChanges: false, MaxRecents)
    where T : PlayerReference
{
    public const int MaxRecents = 10;
}

public sealed class SyncRecentsServer : SyncRecentPlayers<PlayerReferenceServer>;

public sealed class SyncRecentPlayersClient : SyncRecentPlayers<PlayerReferenceClient>;
