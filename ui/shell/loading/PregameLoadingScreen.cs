/// <summary>The picture between the lobby's countdown and the first frame of the match.</summary>
public sealed class PregameLoadingScreen : Component
{
    private readonly CanvasGroup canvasGroup = new();

    /// <summary>Identifies the latest fade, so that an older one stops when it is superseded.</summary>
    private int latestFade;
    private bool isFadingOut;

    public SceneObject Build()
    {
        var tip = new RandomTipDisplay();
        return new("Pregame cover")
        {
            Rect = Rects.Fill(),
            IsActive = false,
            Components = [new UIEmptyImage(), canvasGroup, this, tip],
            Children = [TitlePicture.Create(Kit.Spinner(Rects.At(0.5f, 0, 56, 56, y: 112)), tip.Build())],
        };
    }

    /// <summary>Shows the loading screen. Does nothing if it is shown and not fading out.</summary>
    public void Enable(float fadeTime, bool fadeScreen)
    {
        if (Object.IsActive && !isFadingOut)
            return;
        latestFade++;
        isFadingOut = false;
        Object.IsActive = true;
        canvasGroup.Alpha = fadeScreen ? 0 : 1;
        if (fadeScreen)
            Async.Instance.Run(Fade(target: 1, fadeTime, callback: null));
    }

    /// <summary>Fades the picture out and calls back: at once if it is not shown.</summary>
    public void Disable(float fadeTime, Action? callback)
    {
        if (!Object.IsActive)
        {
            callback?.Invoke();
            return;
        }
        isFadingOut = true;

        // Not a routine of this object, which would end without its callback when another fade deactivates it.
        Async.Instance.Run(Fade(target: 0, fadeTime, callback));
    }

    public void DebugEnable() => Enable(1, fadeScreen: true);

    public void DebugDisable() => Disable(0.5f, callback: null);

    private IEnumerator<Wait?> Fade(float target, float seconds, Action? callback)
    {
        var fade = ++latestFade;
        var start = canvasGroup.Alpha;
        yield return null;
        for (var elapsed = Clock.Step; elapsed < seconds && fade == latestFade; elapsed += Clock.Step)
        {
            canvasGroup.Alpha = float.Lerp(start, target, elapsed / seconds);
            yield return null;
        }
        if (fade == latestFade)
        {
            canvasGroup.Alpha = target;
            Object.IsActive = target > 0;
        }
        callback?.Invoke();
    }
}
