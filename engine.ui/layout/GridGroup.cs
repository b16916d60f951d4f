using System.Numerics;

namespace Engine.UI;

/// <summary>Arranges its children in cells of one size, row by row from the upper left.</summary>
public sealed class GridGroup : LayoutGroup
{
    public Vector2 CellSize
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    } = new(100);

    public Vector2 Spacing
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    /// <summary>The number of columns. 0 derives it from the width.</summary>
    public int Columns
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    private protected override LayoutSize Measure(int axis)
    {
        var count = Members.Count;
        if (axis == Axes.X)
        {
            var (least, wanted) = Columns > 0 ? (Columns, Columns) : (1, (int)MathF.Ceiling(MathF.Sqrt(count)));
            return new LayoutSize(Length(axis, least), Length(axis, wanted), -1);
        }
        var height = Length(axis, DivideUp(count, ColumnsWithin(this.Rect.Size.X)));
        return new LayoutSize(height, height, -1);
    }

    private protected override void Arrange(int axis)
    {
        var count = Members.Count;
        if (count == 0)
            return;
        var columns = Math.Min(ColumnsWithin(this.Rect.Size.X), count);
        var rows = DivideUp(count, columns);
        var used = Length(axis, axis == Axes.X ? columns : rows) - PaddingAlong(axis);
        var start = PaddingBefore(axis) + (this.Rect.Size[axis] - PaddingAlong(axis) - used) * AlignmentAlong(axis);
        for (var i = 0; i < count; i++)
        {
            var cell = axis == Axes.X ? i % columns : i / columns;
            Put(Members[i], axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    private int ColumnsWithin(float width)
    {
        if (Columns > 0)
            return Columns;
        var step = CellSize.X + Spacing.X;
        return step <= 0
            ? Math.Max(1, Members.Count)
            : Math.Max(1, (int)MathF.Floor((width - Padding.Horizontal + Spacing.X + 0.001f) / step));
    }

    private float Length(int axis, int cells) => PaddingAlong(axis) + Math.Max(0, cells * (CellSize[axis] + Spacing[axis]) - Spacing[axis]);

    private static int DivideUp(int count, int by) => (count + by - 1) / by;
}
