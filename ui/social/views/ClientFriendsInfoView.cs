using Tarvel.Infrastructure;

/// <summary>Shows a friend, to challenge or to remove.</summary>
public sealed class ClientFriendsInfoView(ClientSocialPanelController socialController) : SocialInfoView(socialController)
{
    private readonly Button challengeButton = new();
    private FriendClient friend = null!;

    public void SetFriend(FriendClient friend) => this.friend = friend;

    public override void Refresh()
    {
        if (!FriendList.IsFriend(friend.Puid))
        {
            SocialController.ReturnToListView();
            return;
        }
        ShowPlayer(friend.Puid, friend.DisplayName);
        var status = SocialStatus.Of(friend, withTimes: false);
        statusText.Text = status.Text;
        statusText.Color = status.TextColor;

        // An offline friend may be reached by a push notification.
        challengeButton.IsInteractable = !friend.VisibleAsOnline || friend.GetCurrentActivity().CanBeChallenged();
    }

    protected override SceneObject[] BuildButtons()
    {
        challengeButton.OnClick = OnChallengeClicked;
        return
        [
            MainButton("Challenge", challengeButton, ButtonStyle.Gold),
            OtherButton("Remove friend", new Button { OnClick = OnRemoveClicked }, ButtonStyle.Ember),
        ];
    }

    private void OnChallengeClicked() => ClientUI.Instance.ChallengeController.Challenge(friend.Puid!, friend.DisplayName);

    private void OnRemoveClicked() => SocialController.Dialogs.RemoveFriend(friend);
}
