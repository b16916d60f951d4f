public static class GraphicsUtil
{
    /// <inheritdoc cref="Screen.Scale"/>
    public static float ScreenScale
    {
        get => World.Current.Get<Screen>().Scale;
        set => World.Current.Get<Screen>().Scale = value;
    }
}
