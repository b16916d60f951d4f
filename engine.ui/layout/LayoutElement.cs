namespace Engine.UI;

/// <summary>What its object wants, in place of what the components beside it would ask for.</summary>
public sealed class LayoutElement : Component, ILayoutElement
{
    /// <summary>Groups leave the object where it is.</summary>
    public bool IgnoresLayout
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Mark();
            }
        }
    }

    /// <summary>Negative where it has no opinion, as all that follow.</summary>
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

    protected override void OnEnabled() => Mark();

    protected override void OnDisabled() => Mark();

    private void Set(ref float field, float value)
    {
        if (field == value || float.IsNaN(value))
            return;
        field = value;
        Mark();
    }

    private void Mark()
    {
        if (HasObject && Object.World is { } world)
            Stage.Of(world).Layout.Mark(Object);
    }
}
