using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Where the players of one match meet. Everyone on a server who follows a lobby shares one object. Main thread only.</summary>
public sealed class Lobby(LobbyId lobbyId, LobbyType lobbyType, Lobby.LobbyVisibility visibility, int playerLimit) : MetaDataOwner
{
    private readonly List<LobbyPlayer> playersInLobby = [];
    private Action<Lobby>? onUpdated;
    private long revision;

    public enum LobbyVisibility
    {
        Private,
        Friends,
        Public,

        /// <summary>One person plays against AIs.</summary>
        AI,
    }

    /// <summary>Raised after every update. Subscribing to a lobby that has data or players raises it at once, for all handlers.</summary>
    public event Action<Lobby> OnUpdated
    {
        add
        {
            onUpdated += value;
            if (MetaData.Count > 0 || playersInLobby.Count > 0)
                onUpdated(this);
        }
        remove => onUpdated -= value;
    }

    public LobbyId LobbyId => lobbyId;

    public LobbyType Type => lobbyType;

    public LobbyVisibility Visibility => visibility;

    public int PlayerLimit { get; private set; } = playerLimit;

    /// <summary>In the order in which they joined.</summary>
    public IReadOnlyList<LobbyPlayer> PlayersInLobby => playersInLobby;

    public int FreeSlots => PlayerLimit - playersInLobby.Count;

    /// <summary>False while this server holds the players for their match. It is local to this copy, and updates keep it.</summary>
    public bool IsLeavable { get; set; } = true;

    public static Lobby FromJObject(JObject json)
    {
        var id = json["lobbyId"] is JObject wrapped ? wrapped["id"] : json["lobbyId"];
        var type = (LobbyType)json.GetValueOrDefault<int>("type");
        var visibility = (LobbyVisibility)json.GetValueOrDefault<int>("visibility");
        var lobby = new Lobby(((string?)id)!, type, visibility, json.GetValueOrDefault<int>("playerLimit"))
        {
            MetaData = (JObject?)json["metaData"] ?? [],
            revision = json.GetValueOrDefault<long>("revision"),
        };
        foreach (var player in (JArray?)json["playersInLobby"] ?? [])
            lobby.AddPlayer(LobbyPlayer.FromJObject((JObject)player));
        return lobby;
    }

    public JObject ToJObject() =>
        new()
        {
            ["lobbyId"] = new JObject { ["id"] = LobbyId?.id },
            ["type"] = (int)Type,
            ["visibility"] = (int)Visibility,
            ["playerLimit"] = PlayerLimit,
            ["metaData"] = MetaData.DeepClone(),
            ["playersInLobby"] = new JArray(playersInLobby.Select(static player => player.ToJObject())),
            ["revision"] = revision,
            ["FreeSlots"] = FreeSlots,
        };

    /// <summary>Returns null if the player is not in the lobby.</summary>
    public LobbyPlayer? GetLobbyPlayer(ProfileId profileId) => playersInLobby.Find(player => player.profileId == profileId);

    public void AddPlayer(LobbyPlayer lobbyPlayer) => playersInLobby.Add(lobbyPlayer);

    /// <summary>Removes every entry of the player, and raises <see cref="OnUpdated"/> if there was one.</summary>
    public void RemovePlayer(ProfileId profileId)
    {
        if (playersInLobby.RemoveAll(player => player.profileId == profileId) > 0)
            onUpdated?.Invoke(this);
    }

    public void SetPlayerMetaDataValue(ProfileId profileId, string metaDataKey, object? metaDataVal) =>
        GetLobbyPlayer(profileId)?.SetMetaDataValue(metaDataKey, metaDataVal);

    public T? GetPlayerMetaDataValue<T>(ProfileId profileId, string metaDataKey) =>
        GetLobbyPlayer(profileId) is { } player ? player.GetMetaDataValue<T>(metaDataKey) : default;

    /// <summary>Returns the mean over all players. A player without the key counts as 0.</summary>
    public float GetAveragePlayerMetaDataValue(string metaDataKey) =>
        playersInLobby.Count == 0 ? 0 : GetAggregatePlayerMetaDataValue(metaDataKey) / playersInLobby.Count;

    /// <summary>Returns the sum over all players.</summary>
    public float GetAggregatePlayerMetaDataValue(string metaDataKey) =>
        playersInLobby.Sum(player => player.GetMetaDataValue<float>(metaDataKey));

    /// <summary>Takes the limit, data and players of a copy if its revision is newer. Raises <see cref="OnUpdated"/> in any case.</summary>
    public void OverWrite(Lobby updatedLobby)
    {
        if (updatedLobby.revision > revision)
        {
            revision = updatedLobby.revision;
            PlayerLimit = updatedLobby.PlayerLimit;
            MetaData = updatedLobby.MetaData;
            playersInLobby.Clear();
            playersInLobby.AddRange(updatedLobby.playersInLobby);
        }
        onUpdated?.Invoke(this);
    }
}
