/*
 * Carries eight colours as one vector per channel, so that colour formulas run on eight pixels
 * together. The operators work channel by channel and clamp nothing, so sums may pass 1.
 */
namespace Art;

/// <summary>The colours of eight pixels.</summary>
public readonly record struct WideColour(Wide Red, Wide Green, Wide Blue)
{
    /// <summary>
    /// Repeats one colour in all eight places, so a Colour can be used directly in these formulas.
    /// </summary>
    public static implicit operator WideColour(Colour colour) => new(Same(colour.Red), Same(colour.Green), Same(colour.Blue));

    public static WideColour operator +(WideColour a, WideColour b) => new(a.Red + b.Red, a.Green + b.Green, a.Blue + b.Blue);

    /// <summary>
    /// Adds equal light to the three channels, which pulls the colour towards white.
    /// </summary>
    public static WideColour operator +(WideColour a, Wide white) => new(a.Red + white, a.Green + white, a.Blue + white);

    public static WideColour operator *(WideColour a, WideColour b) => new(a.Red * b.Red, a.Green * b.Green, a.Blue * b.Blue);

    public static WideColour operator *(WideColour a, Wide strength) => new(a.Red * strength, a.Green * strength, a.Blue * strength);

    public static WideColour Mix(WideColour a, WideColour b, Wide amount) =>
        new(WideMaths.Mix(a.Red, b.Red, amount), WideMaths.Mix(a.Green, b.Green, amount), WideMaths.Mix(a.Blue, b.Blue, amount));
}
