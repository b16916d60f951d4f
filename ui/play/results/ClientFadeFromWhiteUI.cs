/// <summary>A flash over the whole window that settles into a colour. It swallows the pointer.</summary>
public sealed class ClientFadeFromWhiteUI : Component
{
    private readonly Image fader = new();
    private Routine? fade;

    public SceneObject Build() => new("Flash") { Rect = Rects.Fill(), Components = [fader, this] };

    /// <param name="fadeTime">In real seconds.</param>
    public void StartFade(Color fadeTarget, float fadeTime)
    {
        fade?.Stop();
        fader.Color = Color.White;
        fade = Run(Fade(fadeTarget, fadeTime));
    }

    private IEnumerator<Wait?> Fade(Color fadeTarget, float fadeTime)
    {
        var fadeStart = Clock.RealTime;
        for (var elapsed = 0f; elapsed < fadeTime; elapsed = (float)(Clock.RealTime - fadeStart))
        {
            fader.Color = Color.Lerp(Color.White, fadeTarget, elapsed / fadeTime);
            yield return null;
        }
        fader.Color = fadeTarget;
    }
}
