using System.Numerics;

namespace Engine.UI;

/// <summary>The words with which a screen places its elements: <c>Rect = Bottom(180)</c>. Import them with <c>using static</c>.</summary>
public static class Rects
{
    /// <summary>The whole parent, less a margin.</summary>
    public static RectPlacement Fill(float margin = 0) => Fill(margin, margin, margin, margin);

    public static RectPlacement Fill(float left, float top, float right, float bottom) =>
        Between(Vector2.Zero, Vector2.One, new Vector2(left, bottom), new Vector2(-right, -top));

    /// <summary>A part of the parent, as fractions of its width and height, from the upper left.</summary>
    public static RectPlacement Stretch(float width = 1, float height = 1, float left = 0, float top = 0) =>
        Between(new Vector2(left, 1 - top - height), new Vector2(left + width, 1 - top), Vector2.Zero, Vector2.Zero);

    /// <summary>A strip along the upper edge. Like its three siblings it keeps to its edge when its size changes.</summary>
    public static RectPlacement Top(float height, float margin = 0) =>
        Between(new Vector2(0, 1), Vector2.One, new Vector2(margin, -margin - height), new Vector2(-margin, -margin), new Vector2(0.5f, 1));

    public static RectPlacement Bottom(float height, float margin = 0) =>
        Between(Vector2.Zero, new Vector2(1, 0), new Vector2(margin, margin), new Vector2(-margin, margin + height), new Vector2(0.5f, 0));

    public static RectPlacement Left(float width, float margin = 0) =>
        Between(Vector2.Zero, new Vector2(0, 1), new Vector2(margin, margin), new Vector2(margin + width, -margin), new Vector2(0, 0.5f));

    public static RectPlacement Right(float width, float margin = 0) =>
        Between(new Vector2(1, 0), Vector2.One, new Vector2(-margin - width, margin), new Vector2(-margin, -margin), new Vector2(1, 0.5f));

    /// <summary>A fixed size in the middle of the parent, moved by x to the right and y upwards.</summary>
    public static RectPlacement Center(float width, float height, float x = 0, float y = 0) => At(0.5f, 0.5f, width, height, x, y);

    /// <summary>
    /// A fixed size that hangs on a point of the parent by the same point of its own: (1, 1) is the upper right corner
    /// in the upper right corner, moved by x to the right and y upwards.
    /// </summary>
    public static RectPlacement At(float anchorX, float anchorY, float width, float height, float x = 0, float y = 0) =>
        new()
        {
            AnchorMin = new Vector2(anchorX, anchorY),
            AnchorMax = new Vector2(anchorX, anchorY),
            Pivot = new Vector2(anchorX, anchorY),
            SizeDelta = new Vector2(width, height),
            AnchoredPosition = new Vector2(x, y),
        };

    /// <summary>Anchors as fractions of the parent, and the distances of the edges from them.</summary>
    public static RectPlacement Between(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, Vector2? pivot = null)
    {
        var rect = new RectPlacement
        {
            AnchorMin = anchorMin,
            AnchorMax = anchorMax,
            SizeDelta = offsetMax - offsetMin,
            Pivot = pivot ?? new Vector2(0.5f),
        };
        rect.AnchoredPosition = offsetMin + rect.SizeDelta * rect.Pivot;
        return rect;
    }

    extension(SceneObject it)
    {
        /// <summary>
        /// The object's rectangle. One that was declared without any fills its parent, from the first time that its
        /// rectangle is asked for.
        /// </summary>
        public RectPlacement Rect
        {
            get => it.Placement as RectPlacement ?? Become(it);
            set => it.Placement = value;
        }

        public bool HasRect => it.Placement is RectPlacement;

        /// <summary>Arranges the object and all below it at once, for code that cannot wait for the end of the frame.</summary>
        public void ArrangeNow()
        {
            if (it.World is { } world)
                Stage.Of(world).Layout.Arrange(it);
        }

        /// <summary>Has the groups around it arrange themselves again before the next picture, after a change of size that they could not see.</summary>
        public void ArrangeLater()
        {
            if (it.World is { } world)
                Stage.Of(world).Layout.Mark(it);
        }
    }

    extension(Component it)
    {
        public RectPlacement Rect => it.Object.Rect;
    }

    private static RectPlacement Become(SceneObject it)
    {
        var before = it.Placement;
        var rect = Fill();
        rect.LocalRotation = before.LocalRotation;
        rect.LocalScale = before.LocalScale;
        it.Placement = rect;
        if (before.LocalPosition != Vector3.Zero)
            rect.LocalPosition += before.LocalPosition;
        return rect;
    }
}
