/// <summary>How finely the picture is drawn. The window keeps its size and enlarges a smaller picture.</summary>
public static class GraphicsUtil
{
    /// <summary>The part of the window's pixels on each side, 0.1 to 1.</summary>
    public static float ScreenScale
    {
        get => World.Current.Get<Screen>().Scale;
        set => World.Current.Get<Screen>().Scale = value;
    }
}
