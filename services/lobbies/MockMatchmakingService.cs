using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Keeps lobbies in memory. It hands out the stored objects, so every lobby counts as cached.</summary>
public sealed class MockMatchmakingService : MockServiceConnection, MatchmakingService
{
    /// <summary>A search that is cancelled between creating a lobby and joining it leaves the lobby empty.</summary>
    private const double EmptyLobbyLifeSeconds = 300;

    private static readonly Logger logger = Logging.GetLogger(typeof(MockMatchmakingService));

    private readonly OrderedDictionary<LobbyId, Lobby> lobbiesById = [];
    private readonly Queue<(LobbyId Id, double Deadline)> youngLobbies = [];

    public event Action<LobbyId>? LobbyRemoved;

    /// <summary>In the order of their creation.</summary>
    public IReadOnlyCollection<Lobby> Lobbies => lobbiesById.Values;

    public void ListLobbies(IEnumerable<LobbyFilter> filters, Action<IEnumerable<Lobby>> onComplete) =>
        onComplete(new LobbySearch(filters).SelectLoosely(Lobbies));

    public void CreateLobby(
        LobbyType lobbyType,
        Lobby.LobbyVisibility lobbyVisibility,
        int playerLimit,
        MetaDataPairs? metaData,
        IEnumerable<LobbyIndex> metaDataIndexes,
        Action<bool, LobbyId?> onComplete
    )
    {
        var lobby = new Lobby(Guid.NewGuid().ToString(), lobbyType, lobbyVisibility, playerLimit);
        SetAll(lobby, metaData);
        lobbiesById.Add(lobby.LobbyId, lobby);
        youngLobbies.Enqueue((lobby.LobbyId, Clock.RealTime + EmptyLobbyLifeSeconds));
        onComplete(true, lobby.LobbyId);
    }

    public void JoinLobby(
        LobbyId lobbyId,
        ProfileId playerProfileId,
        DisplayName displayName,
        MetaDataPairs? playerMetaData,
        Action<bool> onComplete
    )
    {
        if (GetCachedLobby(lobbyId) is not { FreeSlots: > 0 } lobby)
        {
            onComplete(false);
            return;
        }
        var player = LobbyPlayer.CreateLobbyPlayer(playerProfileId, displayName, metaData: null);
        SetAll(player, playerMetaData);
        lobby.AddPlayer(player);
        Announce(lobby);
        onComplete(true);
    }

    public void LeaveLobby(LobbyId lobbyId, ProfileId playerProfileId, Action<bool>? onComplete = null)
    {
        if (GetCachedLobby(lobbyId) is not { } lobby || !MatchmakingService.CheckLeavable(lobby, playerProfileId, logger))
        {
            onComplete?.Invoke(false);
            return;
        }
        lobby.RemovePlayer(playerProfileId);
        Announce(lobby);
        RemoveIfEmpty(lobbyId);
        onComplete?.Invoke(true);
    }

    public void GetLobbyById(LobbyId lobbyId, Action<bool, Lobby?> onComplete) => onComplete(true, GetCachedLobby(lobbyId));

    public void RefreshLobby(LobbyId lobbyId, Action<bool, Lobby?> onComplete) => GetLobbyById(lobbyId, onComplete);

    public Lobby? GetCachedLobby(LobbyId lobbyId) => lobbiesById.GetValueOrDefault(lobbyId);

    public void RegisterInterestInLobby(Lobby lobby, ProfileId profileId) { }

    public void UnregisterInterestInLobby(LobbyId lobbyId, ProfileId profileId) { }

    public void UnregisterInterestInAllLobbies(ProfileId profileId) { }

    public void SetLobbyData(LobbyId lobbyId, Dictionary<string, object?> data, Action<bool>? onComplete) =>
        Change(lobbyId, lobby => SetAll(lobby, data), onComplete);

    public void SetPlayerLobbyData(
        LobbyId lobbyId,
        ProfileId playerProfileId,
        Dictionary<string, object?> data,
        Action<bool>? onComplete
    ) => Change(lobbyId, lobby => SetAll(lobby.GetLobbyPlayer(playerProfileId), data), onComplete);

    public void RegisterAdminWebPages(WebSocketServer server) =>
        server.AddJsonWebHandler("/matchmaking/lobbies", () => new JArray(Lobbies.Select(static lobby => lobby.ToJObject())));

    /// <summary>Forgets a lobby with everyone in it, and notifies none of them.</summary>
    public void RemoveLobby(LobbyId lobbyId)
    {
        if (lobbiesById.Remove(lobbyId))
            LobbyRemoved?.Invoke(lobbyId);
    }

    protected override void OnUpdate()
    {
        while (youngLobbies.TryPeek(out var oldest) && oldest.Deadline <= Clock.RealTime)
            RemoveIfEmpty(youngLobbies.Dequeue().Id);
    }

    private static void Announce(Lobby lobby) => lobby.OverWrite(lobby);

    private static void SetAll(MetaDataOwner? owner, MetaDataPairs? data)
    {
        foreach (var (key, value) in data ?? [])
            owner?.SetMetaDataValue(key, value);
    }

    private void Change(LobbyId lobbyId, Action<Lobby> change, Action<bool>? onComplete)
    {
        var lobby = GetCachedLobby(lobbyId);
        if (lobby is not null)
        {
            change(lobby);
            Announce(lobby);
        }
        onComplete?.Invoke(lobby is not null);
    }

    private void RemoveIfEmpty(LobbyId lobbyId)
    {
        if (GetCachedLobby(lobbyId) is { PlayersInLobby.Count: 0 })
            RemoveLobby(lobbyId);
    }
}
