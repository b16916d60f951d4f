/// <summary>An authored AI opponent with its own starting state, profile and cosmetics.</summary>
public sealed class AIChallenge : Asset
{
    public string frontFacingName { get; init; } = "";

    public required PlayerStateAsset state { get; init; }

    public AIProfile profile { get; init; } = new();

    public Playmat? playmat { get; init; }

    public CardBack? cardBack { get; init; }
}
