namespace Engine.UI;

/// <summary>Which size follows from which.</summary>
public enum AspectRule
{
    None,
    HeightFromWidth,
    WidthFromHeight,

    /// <summary>As large as the parent allows.</summary>
    FitInParent,

    /// <summary>As small as still covers the parent.</summary>
    CoverParent,
}
