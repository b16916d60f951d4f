using System.Numerics;

/// <summary>Keeps its object upright, however its parents are rotated.</summary>
public sealed class VFX_WorldOrient : Component
{
    /// <summary>When false, it is set upright only once, at the start.</summary>
    public bool updateOrientation = true;

    protected override void OnStarted() => Placement.Rotation = Quaternion.Identity;

    protected override void OnLateUpdate()
    {
        if (updateOrientation)
            Placement.Rotation = Quaternion.Identity;
    }
}
