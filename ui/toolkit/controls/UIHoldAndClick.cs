/// <summary>Raises separate events for a tap and for a hold.</summary>
public sealed class UIHoldAndClick : PressTracker
{
    public Action? m_clickevent;
    public Action? m_starthold;
    public Action? m_holdingevent;
    public Action? m_releaseevent;

    public void OnClicked() => m_clickevent?.Invoke();

    public void OnStartHold() => m_starthold?.Invoke();

    public void OnHolding() => m_holdingevent?.Invoke();

    public void OnHoldRelease() => m_releaseevent?.Invoke();

    protected override void OnTapped() => OnClicked();

    protected override void OnHoldBegan() => OnStartHold();

    protected override void OnHeld() => OnHolding();

    protected override void OnReleased() => OnHoldRelease();
}
