public static class CosmeticSprites
{
    /// <summary>Returns a cosmetic's picture. A playmat's icon names a scene, every other icon a sprite.</summary>
    public static Sprite GetSprite(this RarityUnlockAsset cosmetic)
    {
        var sprites = World.Current.Get<UISprites>();
        return cosmetic is Playmat ? sprites.Scene(cosmetic.icon) : sprites[cosmetic.icon];
    }

    /// <summary>Returns the picture of what a mission or an achievement pays.</summary>
    public static Sprite GetSprite(this MissionReward reward) =>
        reward.rewardType switch
        {
            RarityUnlockAsset cosmetic => cosmetic.GetSprite(),
            { icon.Length: > 0 } payout => ScreenParts.Sprites[payout.icon],
            _ => ScreenParts.Sprites["loot"],
        };
}
