using System.Numerics;

namespace Engine.UI;

/// <summary>Creates the rectangles of UI elements: <c>Rect = Bottom(180)</c>. Import it with <c>using static</c>.</summary>
public static class Rects
{
    /// <summary>Returns a rectangle that fills its parent, less a margin.</summary>
    public static RectPlacement Fill(float margin = 0) => Fill(margin, margin, margin, margin);

    public static RectPlacement Fill(float left, float top, float right, float bottom) =>
        Between(Vector2.Zero, Vector2.One, new Vector2(left, bottom), new Vector2(-right, -top));

    /// <summary>Returns a rectangle that covers a part of its parent, in fractions measured from the top left.</summary>
    public static RectPlacement Stretch(float width = 1, float height = 1, float left = 0, float top = 0) =>
        Between(new Vector2(left, 1 - top - height), new Vector2(left + width, 1 - top), Vector2.Zero, Vector2.Zero);

    /// <summary>Returns a strip along the parent's top edge. Like the other three strips, it stays at its edge when resized.</summary>
    public static RectPlacement Top(float height, float margin = 0) =>
        Between(new Vector2(0, 1), Vector2.One, new Vector2(margin, -margin - height), new Vector2(-margin, -margin), new Vector2(0.5f, 1));

    public static RectPlacement Bottom(float height, float margin = 0) =>
        Between(Vector2.Zero, new Vector2(1, 0), new Vector2(margin, margin), new Vector2(-margin, margin + height), new Vector2(0.5f, 0));

    public static RectPlacement Left(float width, float margin = 0) =>
        Between(Vector2.Zero, new Vector2(0, 1), new Vector2(margin, margin), new Vector2(margin + width, -margin), new Vector2(0, 0.5f));

    public static RectPlacement Right(float width, float margin = 0) =>
        Between(new Vector2(1, 0), Vector2.One, new Vector2(-margin - width, margin), new Vector2(-margin, -margin), new Vector2(1, 0.5f));

    /// <summary>Returns a rectangle of a fixed size in the centre of its parent, moved right by x and up by y.</summary>
    public static RectPlacement Center(float width, float height, float x = 0, float y = 0) => At(0.5f, 0.5f, width, height, x, y);

    /// <summary>
    /// A fixed size whose top left corner lies <paramref name="x"/> to the right of the parent's and <paramref name="y"/> below
    /// it.
    /// </summary>
    public static RectPlacement FromTopLeft(float x, float y, float width, float height) => At(0, 1, width, height, x, -y);

    /// <summary>Like <see cref="FromTopLeft"/>, but places the centre, about which the rectangle then scales and turns.</summary>
    public static RectPlacement Around(float x, float y, float width, float height)
    {
        var rect = FromTopLeft(x, y, width, height);
        rect.Pivot = new Vector2(0.5f);
        return rect;
    }

    /// <summary>
    /// Returns a rectangle of a fixed size whose anchor and pivot are the same point, moved right by x and up by y. For example,
    /// (1, 1) puts its top right corner in the parent's top right corner.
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

    /// <summary>Returns a rectangle from its anchors and the offsets of its corners from them.</summary>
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
        /// <summary>The object's rectangle. An object declared without one gets one that fills its parent on first access.</summary>
        public RectPlacement Rect
        {
            get => it.Placement as RectPlacement ?? Become(it);
            set => it.Placement = value;
        }

        public bool HasRect => it.Placement is RectPlacement;

        /// <summary>Lays out the object and its descendants at once, for code that cannot wait for the end of the frame.</summary>
        public void ArrangeNow()
        {
            if (it.World is { } world)
                Stage.Of(world).Layout.Arrange(it);
        }

        /// <summary>Requests a layout before the next frame is drawn, after a change of size that the groups could not detect.</summary>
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
