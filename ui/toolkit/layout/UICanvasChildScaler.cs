using System.Numerics;

/// <summary>Fills its parent. Where that is smaller than the layout can bear, it keeps its least size and is drawn smaller.</summary>
public sealed class UICanvasChildScaler : Component, ISizeListener
{
    /// <summary>0 for any size.</summary>
    public float minWidth;
    public float minHeight;

    /// <summary>Leaves a side that is large enough as it is, in place of widening it with the other.</summary>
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
        // Anchors a hair apart: the rectangle hears of its parent's new size, but hardly takes part in it.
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
