/// <summary>The window's first picture, until the front end's scene replaces it.</summary>
public static class EarlyLoadingScreen
{
    public static SceneObject Create()
    {
        DownsizeBackBuffer.DownsizeIfNeeded();
        return UIRoot.Canvas("NiceLoadingScreen", UILayers.Cover, TitlePicture.Create());
    }
}
