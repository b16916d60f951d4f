/// <summary>Lets a clip animate the alpha of the image on its object, while other code sets the image's colour.</summary>
public sealed class Frontend_ImageButton_Image_SetAlpha : Component
{
    private Image image = null!;
    private float oldAlpha;

    /// <summary>Only changes are passed on, so the image keeps its own alpha until the first one.</summary>
    public float m_Alpha { get; set; } = 1;

    protected override void OnStarted()
    {
        image = Object.Get<Image>()!;
        oldAlpha = m_Alpha;
    }

    protected override void OnUpdate()
    {
        if (m_Alpha == oldAlpha)
            return;
        image.Alpha = m_Alpha;
        oldAlpha = m_Alpha;
    }
}
