/// <summary>Plays a glint on one of several graphics at random intervals.</summary>
public sealed class UIGlint : Component
{
    private const float Start = -4;
    private const float End = 4;

    public UmBongo[] m_shaders = [];

    /// <summary>Seconds between two glints.</summary>
    public float m_mindelay = 5;
    public float m_maxdelay = 15;

    /// <summary>The distance that the band moves per frame, on its way from -4 to 4.</summary>
    public float m_minspeed = 0.03f;
    public float m_maxspeed = 0.04f;

    public float m_mingrad = 2.5f;
    public float m_maxgrad = 3.5f;
    public float m_minintensity = 0.45f;
    public float m_maxintensity = 0.75f;
    public float m_minsize = 0.5f;
    public float m_maxsize = 0.7f;

    private int m_curindex;
    private float m_curdelay;
    private float m_curspeed;
    private float m_curpos;

    public void Init()
    {
        if (m_shaders.Length == 0)
            return;
        m_curindex = World.Random.Next(m_shaders.Length);
        m_curpos = End;
        m_curdelay = World.Random.Between(m_mindelay, m_maxdelay);
        foreach (var shader in m_shaders)
        {
            shader.shadertype = UmBongo.ShaderType.UIDefault;
            shader.glintpos = Start;
        }
    }

    /// <summary>Picks another graphic. If it is not visible, the next frame tries again.</summary>
    public void StartGlint()
    {
        var random = World.Random;
        m_curindex = random.Next(m_shaders.Length);
        var shader = m_shaders[m_curindex];
        if (!shader.Object.IsActiveInScene)
            return;
        m_curdelay = random.Between(m_mindelay, m_maxdelay);
        m_curspeed = random.Between(m_minspeed, m_maxspeed);
        m_curpos = Start;
        shader.glintgrad = random.Between(m_mingrad, m_maxgrad);
        shader.glintintensity = random.Between(m_minintensity, m_maxintensity);
        shader.glintsize = random.Between(m_minsize, m_maxsize);
        shader.glintpos = Start;
    }

    protected override void OnStarted() => Init();

    protected override void OnUpdate()
    {
        if (m_shaders.Length == 0)
            return;
        var shader = m_shaders[m_curindex];
        if (m_curpos < End)
        {
            if (shader.shadertype != UmBongo.ShaderType.Glint)
                shader.shadertype = UmBongo.ShaderType.Glint;
            m_curpos = Math.Clamp(m_curpos + m_curspeed, Start, End);
            shader.glintpos = m_curpos;
            return;
        }
        if (shader.shadertype == UmBongo.ShaderType.Glint)
            shader.shadertype = UmBongo.ShaderType.UIDefault;
        m_curdelay -= Clock.Step;
        if (m_curdelay < 0)
            StartGlint();
    }
}
