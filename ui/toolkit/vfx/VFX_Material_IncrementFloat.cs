/// <summary>Raises a float of the object's own material at a steady rate.</summary>
public sealed class VFX_Material_IncrementFloat : Component
{
    /// <summary>The change of the shader parameter in a second.</summary>
    public float m_Rate;
    public string m_ShaderParam = "_Offset";
    public bool m_RandomStart;

    private Drawable? m_Rend;
    private Material? m_Material;
    private float m_Offset;

    protected override void OnEnabled()
    {
        m_Rend = Object.Get<Drawable>();
        m_Material = m_Rend?.OwnMaterial;
        if (m_RandomStart)
            m_Offset = World.Random.NextSingle();
    }

    protected override void OnUpdate()
    {
        m_Offset += m_Rate * Clock.Step;
        if (m_Rend != null && m_Rend.IsEnabled)
            m_Material?.Set(m_ShaderParam, m_Offset);
    }
}
