/// <summary>What a client sees of a lobby that it is forming.</summary>
public sealed class FormingLobbyView : NetworkSerialisable
{
    /// <summary>0 until the player is in a lobby.</summary>
    public int playerLimit;

    public List<FormingLobbyPlayer> matchedPlayers = [];

    /// <summary>Null until the match has been created.</summary>
    public string? lobbyId;

    /// <summary>False in the answer to "FindExistingMatch" if the match can no longer be rejoined.</summary>
    public bool isJoinable = true;

    public FormingLobbyStatus Status { get; set; }

    /// <summary>Known only on the server.</summary>
    public LobbyFormationFailReason FailReason { get; set; }

    public MatchmakingType MatchmakingType { get; set; }

    public int FreeSlots => playerLimit - matchedPlayers.Count;

    public FormingLobbyPlayer? GetSelf() => matchedPlayers.Find(static player => player.isCurrentPlayer);

    public FormingLobbyPlayer? GetOpponent() => matchedPlayers.Find(static player => !player.isCurrentPlayer);

    public void Serialise(NetworkWriter writer)
    {
        writer.WriteEnum(Status);
        writer.WriteEnum(MatchmakingType);
        writer.Write(playerLimit);
        writer.Write<FormingLobbyPlayer>(matchedPlayers, NetworkTypeNameHandling.Auto);
        writer.Write(lobbyId);
        writer.Write(isJoinable);
    }

    public void Deserialise(NetworkReader reader)
    {
        Status = reader.ReadEnum<FormingLobbyStatus>();
        MatchmakingType = reader.ReadEnum<MatchmakingType>();
        playerLimit = reader.ReadInt32();
        matchedPlayers = reader.ReadList<FormingLobbyPlayer>();
        lobbyId = reader.ReadString() is { Length: > 0 } id ? id : null;
        isJoinable = reader.ReadBoolean();
    }
}
