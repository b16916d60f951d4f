/// <summary>
/// A page of the front end. Only the current one is active. Attributes on its class configure the top bar and the overlays.
/// </summary>
public abstract class ClientUIScreen : ClientUIElement
{
    /// <summary>Shown in the top bar. Use <see cref="SetPageTitle"/> to change it while the screen is shown.</summary>
    public string PageTitle { get; set; } = "";

    /// <summary>What friends see the player doing while this screen is current.</summary>
    public PublicPlayerActivity PublicPlayerActivity { get; protected set; } = PublicPlayerActivity.Frontend;

    /// <summary>Runs an action that leads to another screen. A screen with unsaved work saves it first, and can ask the player.</summary>
    /// <param name="leaveAction">Never called if the player stays.</param>
    public virtual void Leave(Action leaveAction) => leaveAction();

    public virtual void OnBackButtonClicked() => Leave(ClientUI.Instance.NavigateBack);

    public void OnHomeButtonClicked() => Leave(static () => ClientUI.Instance.SwitchScreen<ClientMainMenuUI>());

    /// <summary>Called once at start-up, while the screen is inactive and before <see cref="IRegisteredUI.Build"/>.</summary>
    public virtual void OnRegistered() { }

    /// <summary>Called with true on the old screen when a fade starts, and with false on the new one when it ends.</summary>
    public virtual void OnScreenTransitioning(bool transitioning) { }

    public void Show()
    {
        EnsureBuilt();
        IsEnabled = true;
        Object.IsActive = true;
    }

    public void Hide()
    {
        IsEnabled = false;
        Object.IsActive = false;
    }

    public void SetPageTitle(string title, bool animateChange)
    {
        if (title == PageTitle)
            return;
        PageTitle = title;
        ClientUI.Instance.UpdatePageTitle(this, title, animateChange);
    }
}
