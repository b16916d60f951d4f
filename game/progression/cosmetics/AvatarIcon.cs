/// <summary>The portrait that stands for a player.</summary>
public sealed class AvatarIcon : RarityUnlockAsset
{
    public bool defaultAvatar { get; init; }

    public override string[] UnseenItemKey => CreateUnseenItemKey("avatars");
}
