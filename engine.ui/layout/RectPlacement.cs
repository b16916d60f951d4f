using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Places an object as a rectangle within its parent's. The edges are attached to anchors, which are fractions of the parent: equal
/// anchors give a fixed size, different ones stretch with the parent. In local space the pivot is the origin and y is up.
/// </summary>
public sealed class RectPlacement : Placement
{
    private static readonly Vector2 Half = new(0.5f);

    private Vector2 anchorMin = Half;
    private Vector2 anchorMax = Half;
    private Vector2 pivot = Half;
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private Vector2 size;
    private float depth;
    private bool hasSize;

    /// <summary>The size last reported to the object's size listeners.</summary>
    internal Vector2 NotifiedSize = new(float.NaN);

    /// <summary>The number of the last rebuild of the drawing order that included this rectangle.</summary>
    internal int LastDrawingOrder;

    /// <summary>Whether the rectangle is queued for layout.</summary>
    internal bool LayoutMark;

    /// <summary>The anchor of the left and bottom edges, as a fraction of the parent.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => SetShape(ref anchorMin, value);
    }

    /// <summary>The anchor of the right and top edges, as a fraction of the parent.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => SetShape(ref anchorMax, value);
    }

    /// <summary>The point that the rectangle is positioned by, and rotates and scales about, as a fraction of its size.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => SetShape(ref pivot, value);
    }

    /// <summary>The offset of the pivot from the anchors, in layout units.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (IsNew(anchoredPosition, value))
            {
                anchoredPosition = value;
                Changed();
            }
        }
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            if (IsNew(sizeDelta, value))
            {
                sizeDelta = value;
                Resized();
            }
        }
    }

    /// <summary>The offset of the bottom left corner from <see cref="AnchorMin"/>.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>The offset of the top right corner from <see cref="AnchorMax"/>.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    /// <summary>The size in layout units. Setting it moves neither the anchors nor the pivot.</summary>
    public Vector2 Size
    {
        get
        {
            if (hasSize)
                return size;
            hasSize = true;
            return size = (anchorMax - anchorMin) * ParentSize + sizeDelta;
        }
        set => SizeDelta = value - (anchorMax - anchorMin) * ParentSize;
    }

    public float Width
    {
        get => Size.X;
        set => Size = new Vector2(value, Size.Y);
    }

    public float Height
    {
        get => Size.Y;
        set => Size = new Vector2(Size.X, value);
    }

    /// <summary>The rectangle in local space.</summary>
    public Rect Local => new(-pivot * Size, Size);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + anchoredPosition, depth);
        set
        {
            if (!float.IsFinite(value.Z))
                return;
            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            if (depth == value.Z)
                return;
            depth = value.Z;
            Changed();
        }
    }

    /// <summary>The centre of the rectangle in world space, wherever its pivot is.</summary>
    public Vector3 Center => PointToWorld(new Vector3(Local.Center, 0));

    /// <summary>Writes the corners in world space: bottom left, top left, top right, bottom right.</summary>
    public void GetCorners(Span<Vector3> corners)
    {
        var local = Local;
        corners[0] = PointToWorld(new Vector3(local.XMin, local.YMin, 0));
        corners[1] = PointToWorld(new Vector3(local.XMin, local.YMax, 0));
        corners[2] = PointToWorld(new Vector3(local.XMax, local.YMax, 0));
        corners[3] = PointToWorld(new Vector3(local.XMax, local.YMin, 0));
    }

    /// <summary>Fixes an edge at a distance from the parent's left and lower edges, as layout groups do.</summary>
    internal void PutAt(int axis, float distance, float length)
    {
        AnchorMin = AnchorMin.With(axis, 0);
        AnchorMax = AnchorMax.With(axis, 0);
        SizeDelta = SizeDelta.With(axis, length);
        AnchoredPosition = AnchoredPosition.With(axis, distance + length * pivot[axis]);
    }

    /// <summary>
    /// The parent's rectangle. A parent declared without one gets one that fills its own parent, if it is within a UI tree.
    /// </summary>
    private RectPlacement? ParentRect
    {
        get
        {
            if (Parent is null or RectPlacement)
                return Parent as RectPlacement;
            for (var above = Parent.Parent; above is not null; above = above.Parent)
                if (above is RectPlacement)
                    return Parent.Object.Rect;
            return null;
        }
    }

    private Vector2 ParentSize => ParentRect?.Size ?? Vector2.Zero;

    /// <summary>The point in the parent's local space that <see cref="AnchoredPosition"/> is relative to.</summary>
    private Vector2 AnchorPoint =>
        ParentRect is { } parent ? parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) : Vector2.Zero;

    // Ignore NaN and infinity: they would spread to all descendants and make them invisible.
    private static bool IsNew(Vector2 before, Vector2 value) => before != value && float.IsFinite(value.X) && float.IsFinite(value.Y);

    private void SetShape(ref Vector2 field, Vector2 value)
    {
        if (!IsNew(field, value))
            return;
        field = value;
        Resized();
        Changed();
    }

    /// <summary>Invalidates the cached size of this rectangle and its descendants. If it was never computed, neither were theirs.</summary>
    private void Resized()
    {
        if (!hasSize)
            return;
        hasSize = false;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Placement is not RectPlacement child)
                continue;
            child.Resized();
            child.Changed();
        }
    }

    protected override void ParentChanged()
    {
        Resized();
        base.ParentChanged();
    }
}
