/// <summary>Colours a button's contents according to whether it is interactable.</summary>
public sealed class ButtonTextModifier : Component
{
    public Color _disabledColor;
    public Color _enabledColor;
    private List<Graphic> _gfx = [];
    private bool? _interactable;

    protected override void OnStarted() => _gfx = Object.GetAllInChildren<Graphic>(includeInactive: true);

    protected override void OnUpdate()
    {
        if (Object.Get<Button>() is not { } _button || _button.IsInteractable == _interactable)
            return;
        _interactable = _button.IsInteractable;
        foreach (var graphic in _gfx)
            graphic.Color = _button.IsInteractable ? _enabledColor : _disabledColor;
    }
}
