using System.Numerics;

/// <summary>Keeps its rectangle clear of the screen's notches and round corners, but for the sides that are to ignore them.</summary>
public sealed class ScreenSafeArea : Component
{
    public bool IgnoreTopMargin;
    public bool IgnoreBottomMargin;
    public bool IgnoreLeftMargin;
    public bool IgnoreRightMargin;

    protected override void OnUpdate()
    {
        var screen = World.Get<Screen>();
        var left = 0f;
        var bottom = 0f;
        var right = 1f;
        var top = 1f;
        if (screen.SafeArea is { } area)
        {
            if (!IgnoreLeftMargin)
                left = area.XMin / screen.Size.X;
            if (!IgnoreBottomMargin)
                bottom = area.YMin / screen.Size.Y;
            if (!IgnoreRightMargin)
                right = area.XMax / screen.Size.X;
            if (!IgnoreTopMargin)
                top = area.YMax / screen.Size.Y;
        }
        this.Rect.AnchorMin = new Vector2(left, bottom);
        this.Rect.AnchorMax = new Vector2(right, top);
    }
}
