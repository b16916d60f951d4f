/// <summary>The sorting layers of the client, from back to front.</summary>
public static class UILayers
{
    public const string Backdrop = "Backdrop";

    /// <summary>Screens and the board.</summary>
    public const string Screen = SortingLayers.Default;

    /// <summary>Particles and flying cards above a screen or the board.</summary>
    public const string Effects = "Effects";

    /// <summary>Panels above a screen but below the top bar: board dialogs, popovers, the social panel.</summary>
    public const string Overlay = "Overlay";

    public const string TopBar = "TopBar";

    /// <summary>The sorting layer of rewards and awards.</summary>
    public const string Fanfare = "Fanfare";

    /// <summary>Drag ghosts and flights between screens.</summary>
    public const string Drag = "Drag";

    /// <summary>Loading covers and screen fades.</summary>
    public const string Cover = "Cover";

    /// <summary>Modal dialogs. They lie above the covers, so that an error can be answered while something loads.</summary>
    public const string Dialog = "Dialog";

    public const string Toast = "Toast";

    public const string Tooltip = "Tooltip";

    internal static void Register(SortingLayers layers) =>
        layers.Set(Backdrop, Screen, Effects, Overlay, TopBar, Fanfare, Drag, Cover, Dialog, Toast, Tooltip);
}
