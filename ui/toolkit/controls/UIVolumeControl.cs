using System.Globalization;

/// <summary>Shows a slider's value as a percentage.</summary>
public sealed class UIVolumeControl : Component
{
    private Slider? _slider;
    private Label? _text;

    public event Action<float>? OnLevelChanged;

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

    private void onSliderChanged(float value)
    {
        _text!.Text = MathF.Round(value * 100).ToString(CultureInfo.InvariantCulture);
        OnLevelChanged?.Invoke(value);
    }
}
