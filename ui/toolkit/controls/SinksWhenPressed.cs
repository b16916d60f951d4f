using System.Numerics;

/// <summary>Lets a control give way under the finger. What takes the pointer stays as large as it is.</summary>
public sealed class SinksWhenPressed : Component
{
    private const float Depth = 0.04f, Seconds = 0.08f;

    private float depth;

    /// <summary>What is seen of the control beside this.</summary>
    public required SceneObject Body { get; init; }

    protected override void OnUpdate()
    {
        var goal = Object.Get<Control>() is { State: ControlState.Pressed } ? Depth : 0;
        if (depth == goal) return;
        var step = Depth * Clock.UnscaledStep / Seconds;
        depth = depth < goal ? Math.Min(depth + step, goal) : Math.Max(depth - step, goal);
        Body.Placement.LocalScale = new Vector3(1 - depth);
    }
}
