using Tarvel.Infrastructure;

/// <summary>A pending challenge, to or from another player.</summary>
public abstract class Challenge : NetworkSerialisable
{
    /// <summary>Of the other player.</summary>
    public string Puid { get; set; } = "";

    /// <summary>In UTC.</summary>
    public DateTime TimeCreated { get; set; }

    /// <summary>Of the other player. Null if they have no name.</summary>
    public DisplayName? DisplayName { get; set; }

    public LobbyId LobbyId { get; set; } = new();

    public abstract void Serialise(NetworkWriter writer);

    public abstract void Deserialise(NetworkReader reader);
}
