namespace Engine.UI;

/// <summary>The base of components that position their object's active children.</summary>
public abstract class LayoutGroup : Component, ILayoutElement, IArranger, ISizeListener
{
    private readonly LayoutSize[] measured = new LayoutSize[2];
    private readonly int[] measuredIn = [-1, -1];

    private protected readonly List<RectPlacement> Members = [];

    public Edges Padding
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    /// <summary>How the children are aligned when they do not fill the group.</summary>
    public TextAlignment Alignment
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    bool IArranger.ArrangesChildren => true;

    LayoutSize ILayoutElement.Measure(int axis)
    {
        // Every ancestor group measures this one, so the result is cached for the run.
        var run = Stage.Of(World).Layout.RunNumber;
        if (measuredIn[axis] == run)
            return measured[axis];
        CollectMembers();
        measuredIn[axis] = run;
        return measured[axis] = Measure(axis);
    }

    void IArranger.Arrange(int axis)
    {
        CollectMembers();
        Arrange(axis);
    }

    void ISizeListener.OnSizeChanged() => this.MarkLayoutDirty();

    protected override void OnEnabled() => this.MarkLayoutDirty();

    protected override void OnDisabled() => this.MarkLayoutDirty();

    private protected abstract LayoutSize Measure(int axis);

    private protected abstract void Arrange(int axis);

    /// <summary>Returns the alignment along an axis: 0 for left or top, 0.5 for centre, 1 for right or bottom.</summary>
    private protected float AlignmentAlong(int axis) => (axis == Axes.X ? (int)Alignment % 3 : (int)Alignment / 3) * 0.5f;

    private protected float PaddingAlong(int axis) => axis == Axes.X ? Padding.Horizontal : Padding.Vertical;

    private protected float PaddingBefore(int axis) => axis == Axes.X ? Padding.Left : Padding.Top;

    /// <summary>Puts a child at a distance from the left or upper edge.</summary>
    private protected void Put(RectPlacement child, int axis, float distance, float length) =>
        child.PutAt(axis, axis == Axes.X ? distance : this.Rect.Size.Y - distance - length, length);

    private void CollectMembers()
    {
        Members.Clear();
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsActive && children[i].Get<LayoutElement>() is not { IsEnabled: true, IgnoresLayout: true })
                Members.Add(children[i].Rect);
    }
}
