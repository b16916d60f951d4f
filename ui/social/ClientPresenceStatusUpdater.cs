/// <summary>Lets friends see the activity of the screen that the player is on.</summary>
public sealed class ClientPresenceStatusUpdater : ClientUIController
{
    protected override void OnStarted() =>
        this.WhileAlive.FollowPlayer<OnlineUserClient>(
            static (user, untilLogout) =>
            {
                untilLogout.OnScreenChanged(screen => user.OnScreenChanged(screen?.PublicPlayerActivity));
                user.OnScreenChanged(ClientUI.Instance.CurrentScreen?.PublicPlayerActivity);
            }
        );
}
