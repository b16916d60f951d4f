/// <summary>Sets the playback speed of the animator on the same object.</summary>
public sealed class VFX_Animator_SetAnimSpeed : Component
{
    public float m_Speed = 1;

    protected override void OnStarted() => Object.Get<Animator>()?.Speed = m_Speed;
}
