/// <summary>The back of a player's cards.</summary>
public partial class CardBack : Asset
{
    public string PayoutId { get; init; } = "";
}
