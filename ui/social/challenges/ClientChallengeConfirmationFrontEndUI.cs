/// <summary>The challenge popover of the menus. Accepting leads to the choice of a deck.</summary>
public sealed class ClientChallengeConfirmationFrontEndUI : ChallengePopover
{
    protected override string AcceptText => IsIncoming ? "ACCEPT!" : "READY!";

    protected override void Accept() =>
        Dismiss(() =>
        {
            if (IsIncoming)
                challengeController.AcceptChallengeIn(challenge.Puid, challenge.LobbyId, offlineChallenge: false);
            else
                challengeController.ConfirmChallengeOut(challenge.Puid);
        });
}
