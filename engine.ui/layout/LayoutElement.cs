namespace Engine.UI;

/// <summary>Overrides the sizes that the other components of its object ask of layout groups.</summary>
public sealed class LayoutElement : Component, ILayoutElement
{
    /// <summary>Whether layout groups skip this object.</summary>
    public bool IgnoresLayout
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    /// <summary>The minimum width. For this and the other sizes, a negative value means no override.</summary>
    public float MinWidth
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public float MinHeight
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public float PreferredWidth
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public float PreferredHeight
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public float FlexibleWidth
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public float FlexibleHeight
    {
        get;
        set => Set(ref field, value);
    } = -1;

    public int LayoutPriority { get; init; } = 1;

    public LayoutSize Measure(int axis) =>
        axis == Axes.X
            ? new LayoutSize(MinWidth, PreferredWidth, FlexibleWidth)
            : new LayoutSize(MinHeight, PreferredHeight, FlexibleHeight);

    protected override void OnEnabled() => this.MarkLayoutDirty();

    protected override void OnDisabled() => this.MarkLayoutDirty();

    private void Set(ref float field, float value)
    {
        if (field == value || float.IsNaN(value))
            return;
        field = value;
        this.MarkLayoutDirty();
    }
}
