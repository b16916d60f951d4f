using Tarvel.Infrastructure;

/// <summary>A <see cref="Challenge"/> with the other player's profile id, which is never sent to a client.</summary>
public sealed class ChallengeServer : Challenge
{
    /// <summary>Only for deserialisation.</summary>
    public ChallengeServer() { }

    public ChallengeServer(ProfileId profileId, string puid, DateTime timeCreated, DisplayName? displayName, LobbyId lobbyId)
    {
        Id = profileId.entryId!;
        Puid = puid;
        TimeCreated = timeCreated;
        DisplayName = displayName;
        LobbyId = lobbyId;
    }

    /// <summary>The entry id of the other player's profile.</summary>
    public string Id { get; } = "";

    /// <summary>Null until the presence service has reported the other player.</summary>
    public RemoteEntityPresence? Presence { get; private set; }

    /// <summary>Whether the challenger's client was told that this friend has joined the lobby.</summary>
    public bool ChallengeAcceptanceNotified { get; set; }

    public void HandlePresenceUpdated(string id, RemoteEntityPresence presence) => Presence = presence;

    public override void Serialise(NetworkWriter writer)
    {
        writer.Write(Puid);
        writer.Write(TimeCreated.ToTimestampMS());
        writer.Write(DisplayName);
        writer.Write(LobbyId);
    }

    public override void Deserialise(NetworkReader reader) => throw new InvalidOperationException("Should not be called on server");
}
