using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Places an object as a rectangle inside its parent's. Each edge hangs on an anchor, a fraction of the parent: equal
/// anchors give a fixed size, different ones stretch along. Its own space has the pivot at the origin, y upwards.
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

    /// <summary>The size that the components beside were last told of.</summary>
    internal Vector2 HeardSize = new(float.NaN);

    /// <summary>The number of the last gathering that found it.</summary>
    internal int Gathering;

    /// <summary>Waits to be arranged.</summary>
    internal bool LayoutMark;

    /// <summary>The fraction of the parent on which the left and lower edges hang.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            if (IsNew(anchorMin, value))
            {
                anchorMin = value;
                Resized();
                Changed();
            }
        }
    }

    /// <summary>The fraction of the parent on which the right and upper edges hang.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            if (IsNew(anchorMax, value))
            {
                anchorMax = value;
                Resized();
                Changed();
            }
        }
    }

    /// <summary>The fraction of the own rectangle that is its position, and about which it turns and scales.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (IsNew(pivot, value))
            {
                pivot = value;
                Resized();
                Changed();
            }
        }
    }

    /// <summary>From the anchors to the pivot.</summary>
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

    /// <summary>From the lower left anchor to the lower left corner.</summary>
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

    /// <summary>From the upper right anchor to the upper right corner.</summary>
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

    /// <summary>Setting it keeps the anchors and the pivot where they are.</summary>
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

    /// <summary>The rectangle in its own space.</summary>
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

    /// <summary>The middle of the rectangle in the world, wherever its pivot is.</summary>
    public Vector3 Center => PointToWorld(new Vector3(Local.Center, 0));

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetCorners(Span<Vector3> corners)
    {
        var local = Local;
        corners[0] = PointToWorld(new Vector3(local.XMin, local.YMin, 0));
        corners[1] = PointToWorld(new Vector3(local.XMin, local.YMax, 0));
        corners[2] = PointToWorld(new Vector3(local.XMax, local.YMax, 0));
        corners[3] = PointToWorld(new Vector3(local.XMax, local.YMin, 0));
    }

    protected override Placement Copy() =>
        new RectPlacement
        {
            AnchorMin = anchorMin,
            AnchorMax = anchorMax,
            Pivot = pivot,
            SizeDelta = sizeDelta,
            AnchoredPosition = anchoredPosition,
            depth = depth,
            LocalRotation = LocalRotation,
            LocalScale = LocalScale,
        };

    /// <summary>Fixes an edge at a distance from the parent's left and lower edges, as layout groups do.</summary>
    internal void PutAt(int axis, float distance, float length)
    {
        AnchorMin = AnchorMin.With(axis, 0);
        AnchorMax = AnchorMax.With(axis, 0);
        SizeDelta = SizeDelta.With(axis, length);
        AnchoredPosition = AnchoredPosition.With(axis, distance + length * pivot[axis]);
    }

    /// <summary>An object between two rectangles that was declared without one fills the upper.</summary>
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

    /// <summary>The point of the parent, in its space, from which the anchored position counts.</summary>
    private Vector2 AnchorPoint =>
        ParentRect is { } parent ? parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) : Vector2.Zero;

    // A position that is no number spreads to everything below and cannot be seen: the old one is the better picture.
    private static bool IsNew(Vector2 before, Vector2 value) => before != value && float.IsFinite(value.X) && float.IsFinite(value.Y);

    /// <summary>Whoever read this size may hold an old one. Nobody did if it was never computed.</summary>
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
