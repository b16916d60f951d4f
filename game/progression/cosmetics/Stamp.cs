/// <summary>A decoration that a player puts on their playmat.</summary>
public sealed class Stamp : RarityUnlockAsset
{
    public override string[] UnseenItemKey => CreateUnseenItemKey("stamps");
}
