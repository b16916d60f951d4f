using System.Numerics;

/// <summary>Rotates its object about the z axis in a loop, following a curve.</summary>
public sealed class ObjectRotator : Component
{
    /// <summary>Degrees over a cycle, from 0 to 1.</summary>
    public Curve m_rotcurve = Curve.Constant(1);

    /// <summary>Seconds for a cycle.</summary>
    public float m_speed = 3;

    private float progress;

    protected override void OnUpdate()
    {
        if (m_speed != 0)
            progress += Clock.Step / m_speed;
        progress -= MathF.Floor(progress);
        Placement.LocalRotation = Quaternion.FromEuler(Placement.LocalRotation.ToEuler() with { Z = m_rotcurve.At(progress) });
    }
}
