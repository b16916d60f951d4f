/// <summary>The mat under a player's cards.</summary>
public partial class Playmat : Asset
{
    public string PayoutId { get; init; } = "";

    public Order order { get; init; }

    /// <summary>AIs of the order play on it.</summary>
    public bool defaultPlaymatForOrder { get; init; }
}
