using System.Numerics;

/// <summary>
/// Lights the control on the same object up under the pointer and shrinks it while it is pressed. Only <see cref="Body"/>
/// changes size, so the area that takes the pointer stays the same.
/// </summary>
public sealed class PointerResponse : Component
{
    private const float PressSeconds = 0.08f;
    private const float HoverSeconds = 0.1f;

    private float pressed;
    private float hovered;

    /// <summary>The visible part of the control.</summary>
    public required SceneObject Body { get; init; }

    /// <summary>The effect that brightens <see cref="Body"/>. It is added there when this component is created.</summary>
    public UmBongo Light { get; init; } = new() { shadertype = UmBongo.ShaderType.UIDefault };

    /// <summary>The light added under the pointer; 1 doubles it.</summary>
    public float Brightness { get; set; } = 0.3f;

    /// <summary>The share of its size that <see cref="Body"/> loses while it is pressed.</summary>
    public float PressDepth { get; set; } = 0.04f;

    public float HoverScale { get; set; } = 1;

    /// <summary>How far <see cref="Body"/> rises under the pointer, in layout units. It must fill the control.</summary>
    public float HoverRise { get; set; }

    /// <summary>Fades in while the pointer is on the control.</summary>
    public CanvasGroup? ShownOnHover { get; set; }

    /// <summary>Fades out once <see cref="ShownOnHover"/> covers it, where their outlines differ.</summary>
    public Graphic? HiddenOnHover { get; set; }

    protected override void OnCreated()
    {
        if (!Light.HasObject)
            Body.Add(Light);
    }

    protected override void OnEnabled()
    {
        pressed = 0;
        hovered = 0;
        Show();
    }

    protected override void OnUpdate()
    {
        var state = Object.Get<Control>()?.State;
        var pressChanged = Approach(ref pressed, state == ControlState.Pressed, PressSeconds);
        var hoverChanged = Approach(ref hovered, state is ControlState.Hovered or ControlState.Pressed, HoverSeconds);
        if (pressChanged || hoverChanged)
            Show();
    }

    private void Show()
    {
        Body.Placement.LocalScale = new Vector3(float.Lerp(1, HoverScale, hovered) - pressed * PressDepth);
        if (HoverRise != 0)
            Body.Rect.AnchoredPosition = new Vector2(0, HoverRise * hovered);
        ShownOnHover?.Alpha = hovered;
        HiddenOnHover?.Alpha = 1 - Ease.In.At(hovered);
        Light.brightness = hovered * (1 - pressed) * Brightness;

        // Without light the body shares the default material, and so a draw call, with its neighbours.
        var type = Light.brightness > 0 ? UmBongo.ShaderType.OverBright : UmBongo.ShaderType.UIDefault;
        if (Light.shadertype != type)
            Light.shadertype = type;
    }

    /// <summary>Moves a value towards 1 or 0, and returns whether it changed.</summary>
    private bool Approach(ref float value, bool isOn, float seconds)
    {
        var before = value;
        value = Math.Clamp(value + Clock.UnscaledStep / (isOn ? seconds : -seconds), 0, 1);
        return value != before;
    }
}
