/// <summary>What a match needs to know of the place that hosts it on a server.</summary>
public interface IActiveMatch
{
    string? LobbyId { get; }
}

/// <summary>The mat under a player's cards.</summary>
public partial class Playmat : Asset
{
    public string PayoutId { get; init; } = "";
}

/// <summary>The back of a player's cards.</summary>
public partial class CardBack : Asset
{
    public string PayoutId { get; init; } = "";
}
