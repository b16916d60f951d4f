/// <summary>Lets the light and colour of the effect beside it swing slowly, each at its own pace.</summary>
public sealed class UmBongoMod : Component
{
    /// <summary>The speed of the first modulation, in radians a second.</summary>
    public float t_mod1 = 0.5f;
    public float t_mod2 = 0.5f;

    protected override void OnUpdate()
    {
        if (Object.Get<UmBongo>() is not { } m_bongo)
            return;
        m_bongo.brightness = 0.5f * (float)Math.Sin(Clock.Time * t_mod1);
        m_bongo.colour = 0.5f * (float)Math.Sin(Clock.Time * t_mod2) + 0.5f;
    }
}
