using Tarvel.Infrastructure;

/// <summary>The client's copy of a <see cref="ChallengeServer"/>.</summary>
public sealed class ChallengeClient : Challenge
{
    public override void Serialise(NetworkWriter writer) => throw new InvalidOperationException("Should not be called on the client");

    public override void Deserialise(NetworkReader reader)
    {
        Puid = reader.ReadString()!;
        TimeCreated = DateTimeExt.FromTimestampMS((long)reader.ReadUInt64());
        DisplayName = reader.ReadNetworkSerialisable<DisplayName>();
        LobbyId = reader.ReadNetworkSerialisable<LobbyId>()!;
    }
}
