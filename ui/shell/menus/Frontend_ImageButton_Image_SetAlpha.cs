/// <summary>Lets a clip animate the alpha of the image on its object, while other code sets the image's colour.</summary>
public sealed class Frontend_ImageButton_Image_SetAlpha : Component
{
    private Image m_Image = null!;
    private float m_OldAlpha;

    /// <summary>Only changes are passed on, so the image keeps its own alpha until the first one.</summary>
    public float m_Alpha { get; set; } = 1;

    protected override void OnStarted()
    {
        m_Image = Object.Get<Image>()!;
        m_OldAlpha = m_Alpha;
    }

    protected override void OnUpdate()
    {
        if (m_Alpha == m_OldAlpha)
            return;
        m_Image.Alpha = m_Alpha;
        m_OldAlpha = m_Alpha;
    }
}
