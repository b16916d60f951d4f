/// <summary>Shows one pending challenge, and returns to the list when that is gone.</summary>
public abstract class ChallengeInfoView(ClientSocialPanelController socialController) : SocialInfoView(socialController)
{
    protected ChallengeRecord challenge = null!;

    protected static ClientChallengeController challengeController => ClientUI.Instance.ChallengeController;

    public void SetChallenge(ChallengeRecord challenge) => this.challenge = challenge;

    public override void Refresh()
    {
        if (SocialController.ListView.Challenges.InListOrder().Contains(challenge))
            ShowPlayer(challenge.Puid, challenge.DisplayName);
        else
            SocialController.ReturnToListView();
    }
}
