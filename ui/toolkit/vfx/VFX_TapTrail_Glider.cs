using System.Numerics;

/// <summary>Carries a released touch sparkle on in the direction of its last movement.</summary>
public sealed class VFX_TapTrail_Glider : Component
{
    public float m_MoveDistance = 10;
    public float m_MaxSpeed = 1;

    /// <summary>Seconds that the glide lasts.</summary>
    public float m_MoveTime = 1;

    /// <summary>Seconds after which its particles stop emitting.</summary>
    public float m_DisableTime = 0.5f;

    private Vector3 m_Velocity;
    private Vector3 m_StartPosition;
    private Vector3 m_EndPosition;
    private double m_StartedMoving;
    private bool m_HasDisabled;
    private bool m_Moving;

    public void StartGliding(Vector3 previousPosition)
    {
        m_Moving = true;
        m_StartedMoving = Clock.Time;
        m_StartPosition = Placement.Position;
        m_Velocity = m_StartPosition - previousPosition;
        var speed = Math.Min(m_Velocity.Length(), m_MaxSpeed);
        m_EndPosition = m_StartPosition + m_Velocity * (speed * m_MoveDistance);
    }

    protected override void OnLateUpdate()
    {
        if (!m_Moving)
            return;

        var elapsed = (float)(Clock.Time - m_StartedMoving);
        var progress = m_MoveTime > 0 ? Math.Min(elapsed / m_MoveTime, 1) : 1;
        Placement.Position = Vector3.Lerp(m_StartPosition, m_EndPosition, progress);
        m_Moving = progress < 1;
        if (m_HasDisabled || elapsed < m_DisableTime)
            return;

        m_HasDisabled = true;
        foreach (var particles in Object.GetAllInChildren<Particles>())
            particles.StopEmitting();
    }
}
