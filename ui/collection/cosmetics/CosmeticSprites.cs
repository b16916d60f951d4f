public static class CosmeticSprites
{
    /// <summary>Returns a cosmetic's picture. A playmat's icon names a scene, every other icon a sprite.</summary>
    public static Sprite GetSprite(this RarityUnlockAsset cosmetic)
    {
        var sprites = World.Current.Get<UISprites>();
        return cosmetic is Playmat ? sprites.Scene(cosmetic.icon) : sprites[cosmetic.icon];
    }
}
