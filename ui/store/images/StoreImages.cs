using Tarvel.Infrastructure;

/// <summary>Finds the picture of a product, a directory or an advert: a built-in sprite or a download.</summary>
public static class StoreImages
{
    private const string SpriteScheme = "sprite://";

    /// <summary>Shown until a picture has arrived, and in place of one that never does.</summary>
    public static Sprite Placeholder => World.Current.Get<UISprites>().Scene("sanctum");

    /// <param name="onLoaded">Gets null if there is no such picture. Unless a download is needed, it is called before this returns.</param>
    public static void Request(string? url, Action<Sprite?> onLoaded)
    {
        if (url is not null && url.StartsWith(SpriteScheme, StringComparison.Ordinal))
            onLoaded(World.Current.Get<SpriteRegistry>().TryGetSprite(url[SpriteScheme.Length..], out var sprite) ? sprite : null);
        else
            TextureDownloadCache.Instance.RequestImage(url, (_, texture) => onLoaded(texture is null ? null : new Sprite(texture)));
    }
}
