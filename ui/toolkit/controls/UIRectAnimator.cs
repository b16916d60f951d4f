using System.Numerics;

/// <summary>
/// Shrinks an element of a row until the row closes the gap. The row must not set its elements' widths
/// (<see cref="LinearGroup.SetsWidth"/>).
/// </summary>
public sealed class UIRectAnimator : Component
{
    private Vector2 size;
    private float spacing;

    public bool IsInitialised { get; private set; }

    /// <summary>
    /// The fraction of its own width that the element takes. At 0 the row's spacing is removed too. Clips animate it.
    /// </summary>
    public float normalisedwidth
    {
        get;
        set
        {
            field = value;
            SetDirty();
        }
    } = 1;

    public void SetDirty()
    {
        if (!IsInitialised)
            return;
        this.Rect.SizeDelta = new Vector2(UIHelpers.Remap(normalisedwidth, 0, 1, -spacing, size.X), size.Y);
        Object.ArrangeLater();
    }

    public void GrabSize()
    {
        size = this.Rect.SizeDelta;
        spacing = Object.Parent!.Get<HorizontalGroup>()!.Spacing;
        IsInitialised = true;
    }

    protected override void OnEnabled()
    {
        if (!IsInitialised)
            Run(Initialise());

        IEnumerator<Wait?> Initialise()
        {
            yield return Wait.EndOfFrame; // by then the row has given it its size
            GrabSize();
        }
    }
}
