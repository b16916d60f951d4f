/// <summary>A screen that needs a login. It leaves for the main menu if it is shown offline, or when the login ends.</summary>
public abstract class ClientOnlineScreen : ClientUIScreen
{
    /// <summary>Runs each time the screen is shown to a player who is online.</summary>
    protected abstract void OnShown();

    protected virtual void OnLoggedOut(OnlineUserClient? user) => ClientUI.Instance.SwitchScreen<ClientMainMenuUI>();

    protected sealed override void OnEnabled()
    {
        if (!LocalPlayer.IsOnline)
        {
            OnLoggedOut(null);
            return;
        }
        this.WhileActive.OnLoggedOut(OnLoggedOut);
        OnShown();
    }
}
