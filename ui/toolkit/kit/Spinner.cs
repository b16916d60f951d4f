using System.Numerics;

/// <summary>Turns its object clockwise in real time, so that it keeps turning while the game is paused.</summary>
internal sealed class Spinner : Component
{
    private const float DegreesPerSecond = 330;

    private float degrees;

    protected override void OnUpdate()
    {
        degrees = (degrees + DegreesPerSecond * Clock.UnscaledStep) % 360;
        Placement.LocalRotation = Quaternion.FromEuler(0, 0, -degrees);
    }
}
