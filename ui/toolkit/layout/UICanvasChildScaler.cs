using System.Numerics;

/// <summary>Fills its parent. If the parent is below the minimum size, it keeps that size and is scaled down.</summary>
public sealed class UICanvasChildScaler : Component, ISizeListener
{
    /// <summary>0 for any size.</summary>
    public float minWidth;
    public float minHeight;

    /// <summary>Whether each axis is handled separately, so that an axis that is large enough is not widened with the other.</summary>
    public bool addPixelsToAxesSeparately;

    public void SetDirty() => UpdateRect();

    public void UpdateRect()
    {
        if (!IsLive || Object.Parent is not { HasRect: true } parent)
            return;
        var size = parent.Rect.Size;
        var fit = new Vector2(Fit(size.X, minWidth), Fit(size.Y, minHeight));
        var scale = Math.Min(fit.X, fit.Y);
        var rect = this.Rect;
        // With the anchors slightly apart, the rectangle is notified when its parent is resized, but barely changes with it.
        rect.AnchorMin = new Vector2(0.499f);
        rect.AnchorMax = new Vector2(0.501f);
        rect.Pivot = new Vector2(0.5f);
        rect.AnchoredPosition = Vector2.Zero;
        rect.LocalScale = new Vector3(scale);
        rect.SizeDelta = size / (addPixelsToAxesSeparately ? fit : new Vector2(scale));

        static float Fit(float length, float least) => least > 0 && length < least ? length / least : 1;
    }

    public void OnSizeChanged() => UpdateRect();

    protected override void OnEnabled() => UpdateRect();
}
