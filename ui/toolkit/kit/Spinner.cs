using System.Numerics;

/// <summary>Turns its object clockwise in real time, so that it keeps turning while the game is paused.</summary>
internal sealed class Spinner : Component
{
    private float degrees;

    public float DegreesPerSecond { get; init; } = 200;

    protected override void OnUpdate()
    {
        degrees = (degrees + DegreesPerSecond * Clock.UnscaledStep) % 360;
        Placement.LocalRotation = Quaternion.FromEuler(0, 0, -degrees);
    }
}
