/// <summary>Very large screens cost more than they show, so there the picture is drawn at two thirds.</summary>
public sealed class DownsizeBackBuffer
{
    private const float LargestInFull = 1919;
    private const float Reduced = 2 / 3f;

    private bool isInitialised;

    public static bool IsInitialised => World.Current.Get<DownsizeBackBuffer>().isInitialised;

    /// <summary>From the first call on the picture follows the window, which the player may enlarge at any time.</summary>
    public static void DownsizeIfNeeded()
    {
        var world = World.Current;
        var own = world.Get<DownsizeBackBuffer>();
        if (own.isInitialised)
            return;
        own.isInitialised = true;
        var screen = world.Get<Screen>();
        var wasLarge = false;
        Fit();
        Stage.Of(world).Updating += Fit;

        void Fit()
        {
            var isLarge = Math.Max(screen.NativeSize.X, screen.NativeSize.Y) > LargestInFull;
            if (isLarge == wasLarge)
                return;
            wasLarge = isLarge;
            GraphicsUtil.ScreenScale = isLarge ? Reduced : 1;
        }
    }
}
