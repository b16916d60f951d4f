using System.Numerics;
using static Engine.UI.Rects;

/// <summary>A popover with a message, a burning fuse and two buttons. It answers at most once, and declines when the time is up.</summary>
public abstract class ClientPopoverAcceptDecline : ClientPopoverContent
{
    private const float ButtonOffset = 124;

    protected readonly Label messageText = new();
    protected readonly Button declineButton = new();
    protected readonly Button acceptButton = new();
    protected Label declineButtonText = null!;
    protected Label acceptButtonText = null!;

    /// <summary>The seconds that the player has to answer.</summary>
    protected float acceptancePeriod;

    /// <summary>When the period began, in <see cref="Clock.RealTime"/>.</summary>
    protected double timerStarted;

    protected bool timerRunning;

    protected readonly Slider bar = new();

    private SceneObject timerVfx = null!;

    /// <summary>Declares the content, with this component on its root. Call it before <see cref="Initialise"/>.</summary>
    /// <param name="crest">The icon on its lower edge.</param>
    public SceneObject Build(string crest = "mark")
    {
        var message = Kit.Gilt(messageText, FromTopLeft(40, 80, 620, 56), 42);
        messageText.IsAllCaps = false;
        messageText.Tracking = 0;

        var fuse = Kit.ProgressBar(FromTopLeft(100, 142, 500, 20), bar, "fuse-fire");
        timerVfx = bar.Fill!.Add(Kit.Icon("fuse-spark", At(1, 0.5f, 70, 70, x: 35)));
        fuse.IsActive = false;

        var decline = Kit.Button("Decline", At(0.5f, 0, 228, 64, -ButtonOffset, 38), declineButton, ButtonStyle.Ember);
        var accept = Kit.Button("Accept", At(0.5f, 0, 228, 64, ButtonOffset, 38), acceptButton, ButtonStyle.Gold);
        declineButtonText = decline.Get<ButtonFace>()!.Label;
        acceptButtonText = accept.Get<ButtonFace>()!.Label;

        var wings = Kit.Icon("crest", At(0.5f, 0, 240, 64, y: -24));
        wings.Add(Kit.Icon(crest, Center(38, 38, y: -2)));

        // The frame's upper 60 units lie under the top bar, or above the window.
        var glow = Kit.Glow(FromTopLeft(40, 37, 620, 150), new Color(1, 0.6f, 0.19f, 0.3f));
        var panel = Kit.OrnatePanel(Fill(0, -60, 0, 0), crest: null, scale: 1, glow, message, fuse, decline, accept, wings);
        return new(GetType().Name)
        {
            Rect = Fill(),
            Components = [this],
            Children = [panel],
        };
    }

    /// <summary>
    /// A subclass calls this first, and then sets the texts, <see cref="acceptancePeriod"/> and <see cref="timerRunning"/>.
    /// </summary>
    public void Initialise(double timerStarted, bool enableAccept)
    {
        this.timerStarted = timerStarted;
        acceptButton.Object.IsActive = enableAccept;
        acceptButton.OnClick = AcceptWrapper;
        declineButton.OnClick = DeclineWrapper;
        declineButton.Rect.AnchoredPosition = new Vector2(enableAccept ? -ButtonOffset : 0, declineButton.Rect.AnchoredPosition.Y);
    }

    public void AcceptWrapper()
    {
        StopListening();
        Accept();
    }

    public void DeclineWrapper()
    {
        StopListening();
        Decline();
    }

    protected abstract void Accept();

    protected abstract void Decline();

    /// <summary>Runs if the player has not answered in time.</summary>
    protected virtual void OnTimeUp() => DeclineWrapper();

    protected override void OnUpdate()
    {
        timerVfx.IsActive = timerRunning;
        if (!timerRunning)
            return;
        var elapsed = Clock.RealTime - timerStarted;
        if (elapsed >= acceptancePeriod)
        {
            OnTimeUp();
            return;
        }
        bar.Object.IsActive = true;
        bar.Value = (float)(elapsed / acceptancePeriod);
    }

    private void StopListening()
    {
        timerRunning = false;
        acceptButton.OnClick = null;
        declineButton.OnClick = null;
    }
}
