using System.Numerics;

/// <summary>Rotates its object at a steady speed, in local space.</summary>
public sealed class VFX_RotateAdd : Component
{
    /// <summary>Euler degrees per second.</summary>
    public Vector3 rotationSpeed = new(0, 10, 0);

    protected override void OnLateUpdate() =>
        Placement.LocalRotation = Quaternion.Normalize(Placement.LocalRotation * Quaternion.FromEuler(rotationSpeed * Clock.Step));
}
