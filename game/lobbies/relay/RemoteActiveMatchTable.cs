using Tarvel.Infrastructure;
using static ActiveMatchTableMessageType;
using static RemoteActiveMatchTableMessageType;

/// <summary>
/// Lets this server's players into and out of the matches of one other host, through the broker. It exists while it has players.
/// A player whose link to the host is lost is disconnected, and may rejoin after their next login.
/// </summary>
public sealed class RemoteActiveMatchTable : IActiveMatchTable
{
    /// <summary>How long the host may take to answer a join or a leave.</summary>
    public const float ReplyTimeoutSeconds = ActiveMatch.MATCH_START_TIMEOUT + 5;

    /// <summary>The host counts as dead when it is missing from so many of discovery's tables in a row.</summary>
    private const int MaxMissedStatusTables = 3;

    private static readonly Logger logger = Logging.GetLogger(typeof(RemoteActiveMatchTable), LogType.Log, LogType.Error);

    private readonly IBrokerClient broker = NetworkServices.Instance.LocalRabbitMQCluster!;
    private readonly DiscoveryService? discovery = NetworkServices.Instance.DiscoveryService;
    private readonly Dictionary<ProfileId, RemotePlayer> remoteActiveMatchPlayers = [];
    private readonly RelayRoute route;
    private readonly BrokerMailbox mailbox;
    private int missedStatusTables;
    private bool isRemoved;

    /// <summary>The broker must be connected.</summary>
    public RemoteActiveMatchTable(long serverInstanceId, string? serverLocation)
    {
        route = new RelayRoute(serverInstanceId, serverLocation, ActiveMatchTableProvider.OwnInstanceId, RelayRoute.OwnLocation);
        mailbox = new BrokerMailbox(route.RemoteTable, Receive);
        broker.Disconnected += RemoveRemoteActiveMatchTable;
        broker.Returned += HandleReturned;
        discovery?.OnServiceStatusUpdated += CheckHostIsListed;
    }

    private static MatchmakingService Lobbies => NetworkServices.Instance.MatchmakingService!;

    /// <summary>Returns whether the player is joining, in or leaving a match on this host.</summary>
    public bool HasPlayer(ProfileId profileId) => remoteActiveMatchPlayers.ContainsKey(profileId);

    public void JoinMatch(Lobby lobby, IActiveMatchPlayerServer player, Action<IActiveMatch?> onJoined)
    {
        if (player is not ActiveMatchPlayerServer localPlayer)
        {
            logger.LogError("Cannot join a match on a remote active match table with a non-local user!");
            RemoveRemoteActiveMatchTableIfEmpty();
            onJoined(null);
            return;
        }
        if (remoteActiveMatchPlayers.ContainsKey(player.ProfileId))
        {
            if (player.TryTakeLogLine())
                logger.LogError($"Tried to join match while already joining match for user {player.ProfileId}");
            onJoined(null);
            return;
        }

        logger.Log($"Joining remote match. LobbyId: {lobby.LobbyId} Host: {route.HostId}");
        var relay = player.Object.Add<CrossServerNetworkEntity>();
        var remote = new RemotePlayer(localPlayer, lobby, relay, relay.Initialise(route)) { OnJoined = onJoined };
        relay.RegisterProxyRPCs<ServerController>();
        relay.RegisterProxyRPCs<InGameInteractionServer>();
        remoteActiveMatchPlayers.Add(remote.ProfileId, remote);

        Async.Instance.DelayReal(ReplyTimeoutSeconds, GiveUp, cancelCheckAction: () => remote.OnJoined is null);
        mailbox.WhenReady(_ => remote.Mailbox.WhenReady(isReady => SendJoinRequest(remote, isReady)));

        void GiveUp()
        {
            logger.LogWarning($"Host {route.HostId} did not answer the join of {remote.ProfileId}");
            Remove(remote);
        }
    }

    public void LeaveMatch(LobbyId lobbyId, ProfileId profileId, Action<MatchLeaveData?> onLeft)
    {
        if (remoteActiveMatchPlayers.GetValueOrDefault(profileId) is not { OnJoined: null } remote)
        {
            logger.LogError($"No remote ActiveMatchUser found for ProfileId: {profileId}");
            RemoveRemoteActiveMatchTableIfEmpty();
            onLeft(null);
            return;
        }
        if (remote.OnLeft is not null)
        {
            logger.LogError($"Already trying to leave match for user {remote.UserId}");
            onLeft(null);
            return;
        }

        // The relay's queue stays until the answer. A call that came back would make the host discard the player's record.
        DestroyRemotePlayer(remote);
        new MatchTableRequest(LeaveMatchRequest, lobbyId, remote.UserId, route.RemoteTable, route.HomeId).PublishTo(route.HostTable);
        logger.Log($"Add leavematch replyhandler for {remote.UserId}");
        remote.OnLeft = onLeft;
        Async.Instance.DelayReal(ReplyTimeoutSeconds, GiveUp, cancelCheckAction: () => remote.OnLeft is null);

        void GiveUp()
        {
            logger.LogWarning($"Host {route.HostId} did not answer the leave of {profileId}");
            Disconnect(remote);
        }
    }

    /// <summary>Answers every open join and leave with null, and disconnects all players of this table.</summary>
    public void RemoveRemoteActiveMatchTable()
    {
        if (isRemoved)
            return;
        isRemoved = true;
        logger.Log($"Removing RemoteActiveMatchTable {route.HostId}");
        mailbox.Close();
        broker.Disconnected -= RemoveRemoteActiveMatchTable;
        broker.Returned -= HandleReturned;
        discovery?.OnServiceStatusUpdated -= CheckHostIsListed;
        ActiveMatchTableProvider.Instance.RemoveRemoteActiveMatchTable(route.HostId);
        foreach (var remote in remoteActiveMatchPlayers.Values.ToArray())
            logger.Raise(Disconnect, remote);
    }

    private static void DestroyRemotePlayer(RemotePlayer remote)
    {
        if (remote.Relay == null)
            return;
        remote.Relay.ClearProxyRPCs<ServerController>();
        remote.Relay.ClearProxyRPCs<InGameInteractionServer>();
        remote.Relay.DestroyNow();
    }

    private void RemoveRemoteActiveMatchTableIfEmpty()
    {
        if (remoteActiveMatchPlayers.Count == 0)
            RemoveRemoteActiveMatchTable();
    }

    private void SendJoinRequest(RemotePlayer remote, bool isReady)
    {
        var player = remote.Player;
        if (!isReady || player.HasLoggedOut || remote.Lobby.GetLobbyPlayer(remote.ProfileId)?.GetDeck() is not { } deck)
        {
            Remove(remote);
            return;
        }
        var request = new MatchTableRequest(JoinMatchRequest, remote.Lobby.LobbyId, remote.UserId, route.RemoteTable, route.HomeId)
        {
            PlaymatId = player.GetPlaymat(deck.Id)?.PayoutId,
            CardBackId = player.GetCardBack(deck.Id)?.PayoutId,
        };
        foreach (var order in Enum.GetValues<Order>())
        {
            if (player.TryGetOrderLevel(order, out var level))
                request.OrderLevels[order] = level;
        }
        request.PublishTo(route.HostTable);
        remote.HasRequestedJoin = true;
    }

    private void Receive(byte type, NetworkReader reader)
    {
        var reply = MatchTableReply.Read(type, reader);
        if (remoteActiveMatchPlayers.GetValueOrDefault(ProfileId.ForUser(reply.UserId)) is not { HasRequestedJoin: true } remote)
            return;
        var lobbyId = reply.Lobby?.LobbyId.id ?? reply.LeaveData?.lobbyId;
        var namesLobby = reply.Lobby is not null || reply.LeaveData is not null;
        if (namesLobby && lobbyId != remote.Lobby.LobbyId.id)
            throw new InvalidDataException($"{remote.ProfileId} is in another match");

        // The host answers a join before it says anything else about the player.
        var isJoining = remote.OnJoined is not null;
        switch (reply.Type)
        {
            case JoinMatchReply when isJoining:
                HandleJoinReply(remote, reply.Lobby);
                break;
            case LeftMatchNotification when !isJoining && (reply.IsForced || remote.OnLeft is not null):
                HandleLeft(remote, reply.LeaveData);
                break;
            case MatchCancelledNotification when !isJoining:
                remote.Player.UnstartedActiveMatchCancelled();
                Remove(remote);
                break;
        }
    }

    private void HandleJoinReply(RemotePlayer remote, Lobby? hostsLobby)
    {
        if (hostsLobby is null)
        {
            Remove(remote);
            return;
        }
        remote.Lobby.OverWrite(hostsLobby);
        var onJoined = remote.OnJoined!;
        remote.OnJoined = null;
        onJoined(new RemoteActiveMatch(remote.Lobby, route.HostId, route.HostLocation));
        if (remote.Relay != null)
            remote.Relay.Open();
    }

    private void HandleLeft(RemotePlayer remote, MatchLeaveData? data)
    {
        logger.Log($"Leave match notification received for {remote.UserId}");
        if (data is null)
        {
            Disconnect(remote);
            return;
        }
        var hasAsked = remote.OnLeft is not null;
        Remove(remote, data);
        if (hasAsked)
            return;
        remote.Player.LeftMatchForced(data);

        // The host is shutting down, and the client still shows the board.
        if (!data.hasMatchFinished)
            remote.Player.HandleHostLost();
    }

    private void HandleReturned(string routingKey)
    {
        if (routingKey == route.HostTable.RoutingKey)
        {
            RemoveRemoteActiveMatchTable();
            return;
        }

        // The host deletes the proxy of a leaving player, whose answer is then on its way.
        var lost = remoteActiveMatchPlayers.Values.FirstOrDefault(remote => remote.Relay.OutgoingRoutingKey == routingKey);
        if (lost is not { OnJoined: null, OnLeft: null })
            return;

        // A returned call can overtake the record of a forced leave. The logout asks the host, whose answer comes after it.
        lost.Player.NetworkEntity.Connection?.Disconnect(DisconnectReason.CROSS_SERVER_CONNECTION_FAILED);
    }

    private void CheckHostIsListed()
    {
        missedStatusTables = discovery!.IsInstanceAvailable(route.HostId) ? 0 : missedStatusTables + 1;
        if (missedStatusTables >= MaxMissedStatusTables)
            RemoveRemoteActiveMatchTable();
    }

    private void Disconnect(RemotePlayer remote)
    {
        Remove(remote);
        remote.Player.HandleHostLost();
    }

    /// <summary>Forgets a player, and answers their open join with null or their open leave with <paramref name="data"/>.</summary>
    private void Remove(RemotePlayer remote, MatchLeaveData? data = null)
    {
        if (!remoteActiveMatchPlayers.RemoveIfEqual(remote.ProfileId, remote))
            return;
        DestroyRemotePlayer(remote);
        remote.Mailbox.Close();
        RemoveRemoteActiveMatchTableIfEmpty();

        // A logout has released the interest already, and the player's next session may have registered its own.
        if (!remote.Player.HasLoggedOut)
            Lobbies.UnregisterInterestInLobby(remote.Lobby.LobbyId, remote.ProfileId);

        var onJoined = remote.OnJoined;
        var onLeft = remote.OnLeft;
        remote.OnJoined = null;
        remote.OnLeft = null;
        onJoined?.Invoke(null);
        onLeft?.Invoke(data);
    }

    /// <summary>A player from the start of their join until the host has let them go. Their components may be destroyed before.</summary>
    private sealed class RemotePlayer(ActiveMatchPlayerServer player, Lobby lobby, CrossServerNetworkEntity relay, BrokerMailbox mailbox)
    {
        public ActiveMatchPlayerServer Player => player;

        public ProfileId ProfileId => player.ProfileId;

        public string UserId => ProfileId.entryId!;

        public Lobby Lobby => lobby;

        public CrossServerNetworkEntity Relay => relay;

        /// <summary>The mailbox of <see cref="Relay"/>.</summary>
        public BrokerMailbox Mailbox => mailbox;

        public bool HasRequestedJoin { get; set; }

        /// <summary>Null once the join has been answered.</summary>
        public Action<IActiveMatch?>? OnJoined { get; set; }

        /// <summary>Null unless a leave waits for its answer.</summary>
        public Action<MatchLeaveData?>? OnLeft { get; set; }
    }
}
