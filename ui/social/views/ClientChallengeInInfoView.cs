/// <summary>Shows a challenge from another player, to accept or to decline.</summary>
public sealed class ClientChallengeInInfoView(ClientSocialPanelController socialController) : ChallengeInfoView(socialController)
{
    protected override SceneObject[] BuildButtons()
    {
        statusText.Text = "has challenged you!";
        return
        [
            MainButton("Accept", new Button { OnClick = OnAcceptButtonClicked }, ButtonStyle.Gold),
            OtherButton("Decline", new Button { OnClick = OnRemoveButtonClicked }, ButtonStyle.Ember),
        ];
    }

    private void OnAcceptButtonClicked()
    {
        challengeController.AcceptChallengeIn(challenge.Puid, challenge.LobbyId, offlineChallenge: false);
        SocialController.ReturnToListView();
    }

    private void OnRemoveButtonClicked()
    {
        challengeController.DeclineChallengeIn(challenge.Puid, offlineChallenge: false);
        SocialController.ReturnToListView();
    }
}
