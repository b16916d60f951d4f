using System.Numerics;

namespace Engine.UI;

/// <summary>Keeps its rectangle at a fixed aspect ratio.</summary>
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

    /// <summary>The aspect ratio: width divided by height.</summary>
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
