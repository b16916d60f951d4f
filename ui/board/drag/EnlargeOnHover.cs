using System.Numerics;

/// <summary>Shows the enlarged copy of a small card in a dialog while the mouse rests on it.</summary>
public sealed class EnlargeOnHover(UICardInfo slot) : Component, IPointerEnter, IPointerExit
{
    private const float DelaySeconds = 0.3f;

    private bool isHovered;
    private float hoverSeconds;
    private Vector2 firstPixel;
    private bool hasMouseMoved;

    public void OnPointerEnter(PointerEvent pointer) => isHovered = true;

    public void OnPointerExit(PointerEvent pointer) => isHovered = false;

    protected override void OnEnabled()
    {
        firstPixel = World.Get<Input>().PointerPosition;
        hasMouseMoved = false;
    }

    protected override void OnUpdate()
    {
        // A dialog can open under a resting mouse, as after a drop on the lane. The copy would cover it before it is read.
        var input = World.Get<Input>();
        hasMouseMoved |= Vector2.Distance(input.PointerPosition, firstPixel) > DragCard.RestingPixels;

        hoverSeconds = isHovered && hasMouseMoved && !input.IsPointerHeld ? hoverSeconds + Clock.Step : 0;
        if (hoverSeconds >= DelaySeconds && slot.Asset is { } card)
            UIManager.GetInspector()?.Show(this, card, isHeld: false);
        else
            UIManager.GetInspector()?.Hide(this);
    }

    protected override void OnDisabled()
    {
        isHovered = false;
        UIManager.GetInspector()?.Hide(this);
    }
}
