using System.Numerics;

/// <summary>
/// Lets a control answer the pointer: it lights up under it and gives way when it is pressed. What takes the pointer
/// stays as large as it is.
/// </summary>
public sealed class PointerResponse : Component
{
    private const float Seconds = 0.08f;
    private const float Depth = 0.04f;
    private const float Brightness = 0.3f;

    private readonly UmBongo light = new() { shadertype = UmBongo.ShaderType.UIDefault };
    private float pressed;
    private float hovered;

    /// <summary>What is seen of the control beside this.</summary>
    public required SceneObject Body { get; init; }

    protected override void OnCreated() => Body.Add(light);

    protected override void OnUpdate()
    {
        var state = Object.Get<Control>()?.State;
        if (Approach(ref pressed, state == ControlState.Pressed))
            Body.Placement.LocalScale = new Vector3(1 - pressed * Depth);
        if (!Approach(ref hovered, state == ControlState.Hovered))
            return;
        light.brightness = hovered * Brightness;
        // Without light it shares a material with everything around.
        var type = hovered > 0 ? UmBongo.ShaderType.OverBright : UmBongo.ShaderType.UIDefault;
        if (light.shadertype != type)
            light.shadertype = type;
    }

    private bool Approach(ref float value, bool isOn)
    {
        var goal = isOn ? 1f : 0;
        if (value == goal)
            return false;
        var step = Clock.UnscaledStep / Seconds;
        value = isOn ? Math.Min(value + step, goal) : Math.Max(value - step, goal);
        return true;
    }
}
