using System.Globalization;

/// <summary>Shows a slider's value as a percentage.</summary>
public sealed class UIVolumeControl : Component, IPointerUp
{
    private Slider? _slider;
    private Label? _text;

    public event Action<float>? OnLevelChanged;

    /// <summary>Raised when the player lets the slider go.</summary>
    public event Action? OnReleased;

    public float Value
    {
        get => _slider!.Value;
        set => _slider!.Value = value;
    }

    /// <summary>Finds the slider beside it and the first text below. A second call does nothing.</summary>
    public void Initialize()
    {
        if (_slider is not null)
            return;
        _slider = Object.Get<Slider>()!;
        _text = Object.GetInChildren<Label>(includeInactive: true)!;
        _slider.Changed += onSliderChanged;
        onSliderChanged(_slider.Value);
    }

    public void OnPointerUp(PointerEvent pointer) => OnReleased?.Invoke();

    private void onSliderChanged(float value)
    {
        _text!.Text = MathF.Round(value * 100).ToString(CultureInfo.InvariantCulture);
        OnLevelChanged?.Invoke(value);
    }
}
