namespace Engine.UI;

/// <summary>Arranges its children side by side, from left to right.</summary>
public sealed class HorizontalGroup() : LinearGroup(Axes.X);

/// <summary>Arranges its children one below the other, from the top.</summary>
public sealed class VerticalGroup() : LinearGroup(Axes.Y);

/// <summary>Arranges its children in a row or column.</summary>
public abstract class LinearGroup(int along) : LayoutGroup
{
    public float Spacing
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    /// <summary>Whether the group sets its children's widths to what they ask for. Otherwise they keep their own.</summary>
    public bool SetsWidth
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    } = true;

    public bool SetsHeight
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    } = true;

    /// <summary>Whether all children share the spare width, even those that are not flexible.</summary>
    public bool SpreadsWidth
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    public bool SpreadsHeight
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    /// <summary>
    /// Whether the group also places its children across its direction. Otherwise each child's own rectangle decides that.
    /// </summary>
    public bool ArrangesAcross
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    } = true;

    private bool SetsSize(int axis) => axis == Axes.X ? SetsWidth : SetsHeight;

    private bool SpreadsAlong(int axis) => axis == Axes.X ? SpreadsWidth : SpreadsHeight;

    private protected override LayoutSize Measure(int axis)
    {
        var minimum = 0f;
        var preferred = 0f;
        var flexible = 0f;
        foreach (var child in Members)
        {
            var size = MeasureChild(child, axis);
            if (axis == along)
            {
                minimum += size.Minimum + Spacing;
                preferred += size.Preferred + Spacing;
                flexible += size.Flexible;
            }
            else
            {
                minimum = Math.Max(minimum, size.Minimum);
                preferred = Math.Max(preferred, size.Preferred);
                flexible = Math.Max(flexible, size.Flexible);
            }
        }
        var padding = PaddingAlong(axis) - (axis == along && Members.Count > 0 ? Spacing : 0);
        return new LayoutSize(minimum + padding, Math.Max(minimum, preferred) + padding, flexible);
    }

    private protected override void Arrange(int axis)
    {
        if (axis != along)
        {
            if (!ArrangesAcross)
                return;
            var room = this.Rect.Size[axis] - PaddingAlong(axis);
            foreach (var child in Members)
            {
                var size = MeasureChild(child, axis);
                var length = !SetsSize(axis)
                    ? size.Preferred
                    : Math.Clamp(room, size.Minimum, Math.Max(size.Minimum, size.Flexible > 0 ? room : size.Preferred));
                Put(child, axis, PaddingBefore(axis) + (room - length) * AlignmentAlong(axis), length);
            }
            return;
        }

        var total = ((ILayoutElement)this).Measure(axis);
        var whole = this.Rect.Size[axis];
        // Between minimum and preferred size, all children shrink alike. Spare space goes to the flexible ones.
        var shrink = total.Preferred > total.Minimum ? Math.Clamp((whole - total.Minimum) / (total.Preferred - total.Minimum), 0, 1) : 1;
        var left = whole - total.Preferred;
        var share = left > 0 && total.Flexible > 0 ? left / total.Flexible : 0;
        var position = PaddingBefore(axis) + (left > 0 && share == 0 ? left * AlignmentAlong(axis) : 0);
        foreach (var child in Members)
        {
            var size = MeasureChild(child, axis);
            var part = size.Minimum + (size.Preferred - size.Minimum) * shrink + size.Flexible * share;
            if (SetsSize(axis))
                Put(child, axis, position, part);
            else
                Put(child, axis, position + (part - size.Preferred) * AlignmentAlong(axis), size.Preferred);
            position += part + Spacing;
        }
    }

    private LayoutSize MeasureChild(RectPlacement child, int axis)
    {
        var size = SetsSize(axis) ? LayoutQueue.Measure(child.Object, axis) : new LayoutSize(child.Size[axis], child.Size[axis], 0);
        return SpreadsAlong(axis) ? size with { Flexible = Math.Max(size.Flexible, 1) } : size;
    }
}
