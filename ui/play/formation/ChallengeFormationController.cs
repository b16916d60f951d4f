using Tarvel.Infrastructure;

/// <summary>Leads into a match between friends, once the player has chosen a deck.</summary>
public sealed class ChallengeFormationController : FormationController
{
    public override void OnLobbyUpdated(FormingLobbyView view)
    {
        var opponentName = view.GetOpponent()?.displayName;
        switch (view.Status)
        {
            case FormingLobbyStatus.Forming:
                break;
            case FormingLobbyStatus.WaitingDecks:
                if (view.GetSelf() is { isReady: true } self)
                {
                    ShowFormationWaitAndCountdownUi(self, opponentName);
                    FormationScreen.OfferCancel(Cancel);
                }
                break;
            case FormingLobbyStatus.Started:
                CountDownTo(view, opponentName);
                break;
            case FormingLobbyStatus.Cancelled:
                if (formationUiState == FormationUIState.WaitAndCountdown)
                {
                    formationUiState = FormationUIState.Cancelled;
                    PopupDialog.ShowDialogOneButton("Match cancelled", "Your challenger cancelled the match.", "OK", Dismiss);
                }
                break;
            case FormingLobbyStatus.Failed:
                OnLobbyFormationFailed();
                break;
            default:
                throw InvalidStatus(view);
        }
    }

    private void Cancel()
    {
        formationUiState = FormationUIState.None;
        lobbyManager.Value?.CancelFormation(LobbyType.Challenge);
    }
}
