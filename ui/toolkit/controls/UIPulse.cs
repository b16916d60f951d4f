/// <summary>Cycles the colour of the graphic on the same object through a gradient.</summary>
public sealed class UIPulse : Component
{
    public Gradient m_ColourGradient = new();

    /// <summary>Seconds for one round.</summary>
    public float timemult = 1;

    private float m_time;

    protected override void OnUpdate()
    {
        m_time = (m_time + Clock.Step) % timemult;
        if (Object.Get<Graphic>() is { } graphic)
            graphic.Color = m_ColourGradient.At(m_time / timemult);
    }
}
