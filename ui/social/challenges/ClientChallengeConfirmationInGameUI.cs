/// <summary>The challenge popover of a match. It only offers to give the match up; the challenge is answered in the menus.</summary>
public sealed class ClientChallengeConfirmationInGameUI : ChallengePopover
{
    protected override string AcceptText => "QUIT MATCH";

    protected override void Accept() => Dismiss(() => challengeController.QuitMatch(challenge));
}
