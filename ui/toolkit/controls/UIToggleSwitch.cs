/// <summary>A yes/no switch of two toggles. While it has no value, neither is lit or can be pressed.</summary>
public sealed class UIToggleSwitch : Component
{
    private const float NeutralBias = 1;
    private const float DimBias = 0.2f;
    private const float LitBias = 1.8f;

    public Toggle _positiveToggle = new();
    public Toggle _negativeToggle = new();
    public ToggleGroup _toggleGroup = new();

    /// <summary>The backgrounds of the two buttons when they are not pressed.</summary>
    public UIColour[] unpressedUIColours = [];
    public UIColour[] pressedUIColours = [];

    /// <summary>The player chose a side.</summary>
    public event Action<bool>? OnToggledEvent;

    public bool? State
    {
        get;
        set
        {
            field = value;
            if (HasObject)
                SetUp();
        }
    }

    public void SetUp()
    {
        _positiveToggle.IsInteractable = _negativeToggle.IsInteractable = State.HasValue;
        _toggleGroup.AllowsNone = true;
        _positiveToggle.SetSilently(State == true);
        _negativeToggle.SetSilently(State == false);
        _toggleGroup.AllowsNone = false;
        foreach (var colour in unpressedUIColours)
            colour.Bias = State.HasValue ? DimBias : NeutralBias;
        foreach (var colour in pressedUIColours)
            colour.Bias = State.HasValue ? LitBias : NeutralBias;
    }

    protected override void OnCreated()
    {
        _positiveToggle.Changed += isOn => Choose(isOn, true);
        _negativeToggle.Changed += isOn => Choose(isOn, false);
        SetUp();
    }

    private void Choose(bool isOn, bool side)
    {
        if (!isOn || State == side)
            return;
        State = side;
        OnToggledEvent?.Invoke(side);
    }
}
