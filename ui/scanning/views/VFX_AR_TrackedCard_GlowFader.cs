/// <summary>Fades one graphic in and out. The graphic is disabled while it cannot be seen.</summary>
public sealed class VFX_AR_TrackedCard_GlowFader : Component
{
    private readonly Graphic m_Renderer;
    private float m_Fader;
    private float m_FaderTarget;
    private float m_FadeTime = 1;

    public VFX_AR_TrackedCard_GlowFader(Graphic renderer)
    {
        m_Renderer = renderer;
        renderer.IsEnabled = false;
        renderer.Tint = Color.White with { A = 0 };
    }

    public SceneObject Build(string name) => new(name) { Rect = Rects.Fill(), Components = [m_Renderer, this] };

    /// <param name="duration">Of a whole fade, in seconds.</param>
    public void FadeIn(float duration)
    {
        m_FaderTarget = 1;
        m_FadeTime = duration;
        m_Renderer.IsEnabled = true;
    }

    /// <inheritdoc cref="FadeIn"/>
    public void FadeOut(float duration)
    {
        m_FaderTarget = 0;
        m_FadeTime = duration;
    }

    public void Tint(Color color) => m_Renderer.Color = color;

    /// <param name="colour">Only used when fading in. Null keeps the colour.</param>
    public void FadeInOrOut(bool fadeIn, float duration, Color? colour = null)
    {
        if (!fadeIn)
        {
            FadeOut(duration);
            return;
        }
        FadeIn(duration);
        if (colour is { } color)
            Tint(color);
    }

    protected override void OnUpdate()
    {
        var maxChange = m_FadeTime > 0 ? Clock.Step / m_FadeTime : 1;
        m_Fader = m_Fader.MoveTowards(m_FaderTarget, maxChange);
        var opacity = Ease.Smooth.At(m_Fader);
        m_Renderer.Tint = Color.White with { A = opacity };
        if (opacity <= 0 && m_FaderTarget == 0)
            m_Renderer.IsEnabled = false;
    }
}
