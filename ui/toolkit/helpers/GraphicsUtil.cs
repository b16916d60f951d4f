/// <summary>The render resolution. The window keeps its size and upscales a smaller frame.</summary>
public static class GraphicsUtil
{
    /// <summary>The render resolution as a fraction of the window's, from 0.1 to 1.</summary>
    public static float ScreenScale
    {
        get => World.Current.Get<Screen>().Scale;
        set => World.Current.Get<Screen>().Scale = value;
    }
}
