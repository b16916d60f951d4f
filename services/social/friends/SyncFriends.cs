namespace Tarvel.Infrastructure;

public class SyncFriends<T>() : SyncArrayWithCapacity<T>(trackChanges: false, MaxFriends)
    where T : Friend
{
    public const int MaxFriends = 200;
}

public sealed class SyncFriendsServer : SyncFriends<FriendServer>;

public sealed class SyncFriendsClient : SyncFriends<FriendClient>;
