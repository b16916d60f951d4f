/// <summary>The panel of friends that slides in beside the top bar's social button.</summary>
public sealed class ClientSocialPanelController(ClientTopBarOverlayUI TopBarUI) : Component
{
    /// <summary>Declares the panel. Its parent fills the window below the top bar.</summary>
    public SceneObject Build() => new("Social panel") { Rect = Rects.Fill(), Components = [this] };

    public void Summon()
    {
        Toasts.Show("Coming Soon!", "friends");
        TopBarUI.OnSocialPanelDismissed();
        TopBarUI.OnSocialPanelAnimationComplete();
    }

    public void Dismiss() => TopBarUI.OnSocialPanelAnimationComplete();
}
