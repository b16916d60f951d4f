namespace Engine.UI;

/// <summary>How an <see cref="AspectFitter"/> sizes its rectangle.</summary>
public enum AspectRule
{
    None,
    HeightFromWidth,
    WidthFromHeight,

    /// <summary>The largest size that fits into the parent.</summary>
    FitInParent,

    /// <summary>The smallest size that covers the parent.</summary>
    CoverParent,
}
