namespace Engine.UI;

/// <summary>Resizes its rectangle to fit its content: a label, or a layout group with its children.</summary>
public sealed class SizeFitter : Component, IArranger
{
    public Fit Width
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    public Fit Height
    {
        get;
        set => this.SetLayoutProperty(ref field, value);
    }

    bool IArranger.ArrangesChildren => false;

    void IArranger.Arrange(int axis)
    {
        var fit = axis == Axes.X ? Width : Height;
        if (fit == Fit.Keep)
            return;
        var wanted = LayoutQueue.Measure(Object, axis);
        this.Rect.Size = this.Rect.Size.With(axis, fit == Fit.Minimum ? wanted.Minimum : wanted.Preferred);
    }

    protected override void OnEnabled() => this.MarkLayoutDirty();
}
