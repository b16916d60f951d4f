using System.Numerics;

namespace Engine.UI;

/// <summary>What a rectangle makes itself as large as.</summary>
public enum Fit
{
    Keep,
    Minimum,
    Preferred,
}

/// <summary>Makes its rectangle as large as what is in it: a text, or a group with its children.</summary>
public sealed class SizeFitter : Component, IArranger
{
    public Fit Width
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Mark();
            }
        }
    }

    public Fit Height
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Mark();
            }
        }
    }

    bool IArranger.ArrangesChildren => false;

    void IArranger.Arrange(int axis)
    {
        var fit = axis == Axes.X ? Width : Height;
        if (fit == Fit.Keep)
            return;
        var wanted = LayoutQueue.Measure(Object, axis);
        this.Rect.Size = this.Rect.Size.With(axis, fit == Fit.Minimum ? wanted.Minimum : wanted.Preferred);
    }

    protected override void OnEnabled() => Mark();

    private void Mark()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).Layout.Mark(Object);
    }
}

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

/// <summary>Keeps its rectangle at one proportion.</summary>
public sealed class AspectFitter : Component, ISizeListener
{
    public AspectRule Rule
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Apply();
            }
        }
    }

    /// <summary>Width over height.</summary>
    public float Ratio
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Apply();
            }
        }
    } = 1;

    public void OnSizeChanged() => Apply();

    protected override void OnEnabled() => Apply();

    private void Apply()
    {
        if (!HasObject || !IsLive || Ratio <= 0)
            return;
        var rect = this.Rect;
        switch (Rule)
        {
            case AspectRule.HeightFromWidth:
                rect.Height = rect.Width / Ratio;
                break;
            case AspectRule.WidthFromHeight:
                rect.Width = rect.Height * Ratio;
                break;
            case AspectRule.FitInParent or AspectRule.CoverParent:
                if (Object.Parent is not { HasRect: true } parent)
                    return;
                rect.AnchorMin = Vector2.Zero;
                rect.AnchorMax = Vector2.One;
                rect.AnchoredPosition = Vector2.Zero;
                var (width, height) = (parent.Rect.Width, parent.Rect.Height);
                var isWider = height * Ratio > width;
                rect.Size =
                    isWider == (Rule == AspectRule.FitInParent) ? new Vector2(width, width / Ratio) : new Vector2(height * Ratio, height);
                break;
        }
    }
}
