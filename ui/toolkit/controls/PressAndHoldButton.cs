/// <summary>Clicks when it is pressed, and again and again while it is held.</summary>
public sealed class PressAndHoldButton : Control
{
    public float _waitAfterFirstPressSeconds = 0.5f;
    public float _callIntervalSeconds = 0.05f;
    private Routine? clicking;

    public Action? OnClick { get; set; }

    public void Press()
    {
        if (AcceptsInput)
            OnClick?.Invoke();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (clicking is not { HasEnded: false })
            clicking = Run(Click());
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        LetGo();
    }

    // A button that is disabled while it is held gets no release event.
    protected override void OnDisabled()
    {
        base.OnDisabled();
        LetGo();
    }

    private void LetGo() => clicking?.Stop();

    private IEnumerator<Wait?> Click()
    {
        Press();
        yield return Wait.RealSeconds(_waitAfterFirstPressSeconds);
        var interval = Wait.RealSeconds(_callIntervalSeconds);
        while (true)
        {
            if (IsPressed)
                Press(); // the finger may have slipped off for a while
            yield return interval;
        }
    }
}
