/// <summary>
/// The darkness behind full-screen sequences. It outlasts each by a moment, so that the menu does not flash up between two.
/// </summary>
public sealed class SequenceGround
{
    private const float FadeSeconds = 0.35f;

    private readonly Image image = new() { Color = Color32.Parse("#12060F"), ReceivesPointer = false };
    private IClientUISequenceRunner? shown;
    private bool isLifted;

    /// <summary>From 0, which shows the screen, to 1.</summary>
    public float Darkness { get; private set; }

    public SceneObject Build() =>
        UIRoot.OnLayer(
            UILayers.Fanfare,
            -1,
            new SceneObject("Ground")
            {
                Rect = Rects.Fill(),
                IsActive = false,
                Components = [image],
            }
        );

    /// <summary>Uncovers the screen until the next sequence, for one that flies something there.</summary>
    public void Lift() => isLifted = true;

    /// <param name="current">The running sequence, or null.</param>
    /// <param name="seconds">Since the last call.</param>
    public void Follow(IClientUISequenceRunner? current, float seconds)
    {
        if (current != shown)
            isLifted = false;
        shown = current;

        var change = seconds / FadeSeconds;
        var isDark = shown is { HidesScreen: true } && !isLifted;
        Darkness = Math.Clamp(isDark ? Darkness + change : Darkness - change, 0, 1);
        image.Object.IsActive = Darkness > 0;
        image.Color = image.Color with { A = Darkness };
    }
}
