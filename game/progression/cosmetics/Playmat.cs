/// <summary>The mat under a player's cards.</summary>
public sealed class Playmat : RarityUnlockAsset
{
    public bool defaultPlaymat { get; init; }

    public Order order { get; init; }

    /// <summary>Whether the AI opponents of <see cref="order"/> play on it.</summary>
    public bool defaultPlaymatForOrder { get; init; }

    public override string[] UnseenItemKey => CreateUnseenItemKey("playmats");
}
