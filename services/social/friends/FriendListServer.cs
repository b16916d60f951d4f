namespace Tarvel.Infrastructure;

/// <summary>
/// Owns a player's friends, blocked players and recent opponents. The lists are one-sided: the other player is not asked,
/// and their server learns of a change only through presence. Callbacks may come inside the call or in a later frame.
/// </summary>
[ProfileBlock("FriendList", 1)]
[NetworkSyncId("FriendList")]
[NetworkSyncTarget(NetworkSyncTarget.Owner)]
public sealed partial class FriendListServer : NetworkBehaviour, ProfileContainer
{
    private static readonly Logger logger = Logging.GetLogger(typeof(FriendListServer));

    private readonly SyncFriendsServer _friends = [];
    private readonly SyncBlockedPlayersServer _blockedPlayers = [];
    private readonly SyncRecentsServer _recents = [];

    [AutoWired]
    private readonly SessionComponent sessionComponent = null!;

    [AutoWired]
    private readonly NewItemTrackerServer newItemTracker = null!;

    public event Action<PlayerReferenceServer>? OnPlayerBlocked;

    /// <summary>The presence properties of friends that the client gets. It must never get their lists of profile ids.</summary>
    public IReadOnlySet<string> ClientPresenceProperties { get; init; } = new HashSet<string>();

    public string ProfileType => sessionComponent.profileId.group!;

    /// <summary>The entry id of the owner's profile.</summary>
    public string OwnerProfileId => sessionComponent.profileId.entryId!;

    public IReadOnlyList<FriendServer> AllFriends => _friends;

    public IEnumerable<FriendServer> AllFriendsInRandomOrder => _friends.OrderBy(static _ => RandomNumber.IntValue());

    public int FriendCount => _friends.Count;

    public IReadOnlyList<PlayerReferenceServer> AllBlockedPlayers => _blockedPlayers;

    public int BlockedPlayerCount => _blockedPlayers.Count;

    /// <summary>The last opponents, oldest first.</summary>
    public IReadOnlyList<PlayerReferenceServer> RecentPlayers => _recents;

    private DateTime Now => Clock.UtcNow.UtcDateTime;

    public bool IsFriend(ProfileId profileId) => _friends.Any(friend => friend.Id == profileId.entryId);

    /// <summary>Returns the first friend that matches, or null.</summary>
    public FriendServer? GetFriend(Predicate<FriendServer> predicate) => _friends.Find(predicate);

    /// <summary>Adds a friend, and unblocks them. Reports true if they are a friend now, even if they were one before.</summary>
    public void AddFriend(ProfileId profileId, bool markAsNewItem, Action<bool>? addResult) =>
        ResolveProfileId(profileId, player => Report(addResult, TryAddFriend(player, markAsNewItem)));

    /// <inheritdoc cref="AddFriend"/>
    public void AddFriendByDisplayName(DisplayName displayName, Action<bool>? addResult) =>
        ResolveDisplayName(displayName, player => Report(addResult, TryAddFriend(player, markAsNewItem: false)));

    /// <summary>Blocks a player, and ends the friendship. Reports true if they are blocked now, even if they were before.</summary>
    public void AddBlockedPlayerByDisplayName(DisplayName displayName, Action<bool>? addResult) =>
        ResolveDisplayName(displayName, player => Report(addResult, TryBlock(player)));

    public void RemoveFriend(ProfileId profileId) => _friends.RemoveOne(friend => friend.Id == profileId.entryId);

    public void RemoveFriendByDisplayName(DisplayName displayName) => _friends.RemoveOne(friend => friend.DisplayName == displayName);

    public void RemoveBlockedPlayer(ProfileId profileId) => _blockedPlayers.RemoveOne(player => player.Id == profileId.entryId);

    public void RemoveBlockedPlayerByDisplayName(DisplayName displayName) =>
        _blockedPlayers.RemoveOne(player => player.DisplayName == displayName);

    /// <summary>Puts an opponent at the end of the recent players. Does nothing for a player without a name.</summary>
    /// <param name="onAdded">Sets the properties of the reference, before it is sent to the client.</param>
    public void AddRecentPlayer(ProfileId profileId, Action<PlayerReferenceServer>? onAdded)
    {
        if (_recents.Find(recent => recent.Id == profileId.entryId) is { } known)
        {
            known.TimeAdded = Now;
            known.ClearProperties();
            AppendRecentPlayer(known, onAdded);
            return;
        }

        ResolveProfileId(
            profileId,
            player =>
            {
                if (this == null)
                    return;
                if (player is null)
                    logger.LogError($"Could not locate display name for profile with ID '{profileId.entryId}'");
                else
                    AppendRecentPlayer(new PlayerReferenceServer(profileId, player.Puid, Now, player.DisplayName), onAdded);
            }
        );
    }

    public void AddRecentPlayerByDisplayName(DisplayName displayName) =>
        ResolveDisplayName(
            displayName,
            player =>
            {
                if (player is not null)
                    AddRecentPlayer(player.ProfileId, onAdded: null);
            }
        );

    public void RemoveRecentPlayer(ProfileId recentProfileId) => _recents.RemoveOne(recent => recent.Id == recentProfileId.entryId);

    private static void Report(Action<bool>? callback, bool result) => callback?.Invoke(result);

    private bool TryAddFriend(OtherPlayer? player, bool markAsNewItem)
    {
        // A friend who was added after the logout would be followed for ever.
        if (player is null || !IsLive)
            return false;

        RemoveBlockedPlayer(player.ProfileId);
        if (player.ProfileId.entryId == OwnerProfileId)
        {
            logger.Log("FriendListServer: Not adding self as friend");
            return false;
        }
        if (IsFriend(player.ProfileId))
        {
            logger.Log("Not adding existing friend as friend");
            return true;
        }
        if (!_friends.AddIfNotFull(new FriendServer(this, player.ProfileId, Now, player.DisplayName, player.Puid)))
            return false;

        if (markAsNewItem && !string.IsNullOrEmpty(player.Puid))
            newItemTracker.SetItemAsNew("friend", player.Puid);
        return true;
    }

    private bool TryBlock(OtherPlayer? player)
    {
        if (player is null || !IsLive)
            return false;

        RemoveFriend(player.ProfileId);
        if (player.ProfileId.entryId == OwnerProfileId)
        {
            logger.Log("FriendListServer: Not adding self as blocked");
            return false;
        }
        if (_blockedPlayers.Any(blocked => blocked.Id == player.ProfileId.entryId))
        {
            logger.Log("Not adding existing blocked player as blocked player");
            return true;
        }
        var blockedPlayer = new PlayerReferenceServer(player.ProfileId, player.Puid, Now, player.DisplayName);
        if (!_blockedPlayers.AddIfNotFull(blockedPlayer))
            return false;
        logger.Raise(OnPlayerBlocked, blockedPlayer);
        return true;
    }

    private void AppendRecentPlayer(PlayerReferenceServer player, Action<PlayerReferenceServer>? onAdded)
    {
        _recents.RemoveOne(recent => recent.Id == player.Id);
        onAdded?.Invoke(player);
        if (_recents.IsFull)
            _recents.RemoveAt(0);
        _recents.AddIfNotFull(player);
    }
}
