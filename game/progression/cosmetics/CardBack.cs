/// <summary>The back of a player's cards.</summary>
public sealed class CardBack : RarityUnlockAsset
{
    public bool defaultCardBack { get; init; }

    public override string[] UnseenItemKey => CreateUnseenItemKey("cardbacks");
}
