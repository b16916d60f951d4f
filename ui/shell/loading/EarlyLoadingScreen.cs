/// <summary>The window's first picture, until the front end's scene replaces it.</summary>
public static class EarlyLoadingScreen
{
    /// <summary>Starts to decode the large pictures of the first screens on other threads, while the window opens.</summary>
    public static void Preload(World world)
    {
        var sprites = world.Get<UISprites>();
        foreach (var scene in (string[])["loading", "mire", "menu"])
            sprites.PreloadScene(scene);
        sprites.Preload("title");
    }

    public static SceneObject Create()
    {
        DownsizeBackBuffer.DownsizeIfNeeded();
        return UIRoot.Canvas("NiceLoadingScreen", UILayers.Cover, TitlePicture.Create());
    }
}
