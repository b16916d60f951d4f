using System.Numerics;

/// <summary>Rotates its object about the z axis in a loop, following a curve.</summary>
public sealed class ObjectRotator : Component
{
    /// <summary>Degrees over a cycle, from 0 to 1.</summary>
    public Curve m_rotcurve = Curve.Constant(1);

    /// <summary>Seconds for a cycle.</summary>
    public float m_speed = 3;

    private float m_time;

    protected override void OnUpdate()
    {
        if (m_speed != 0)
            m_time += Clock.Step / m_speed;
        m_time -= MathF.Floor(m_time);
        Placement.LocalRotation = Quaternion.FromEuler(Placement.LocalRotation.ToEuler() with { Z = m_rotcurve.At(m_time) });
    }
}
