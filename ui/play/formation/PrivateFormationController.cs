using Tarvel.Infrastructure;

/// <summary>Leads into tutorials, practice matches and rematches. The server knows the deck, so nothing is asked.</summary>
public sealed class PrivateFormationController : FormationController
{
    public override void OnLobbyUpdated(FormingLobbyView view)
    {
        var self = view.GetSelf();
        switch (view.Status)
        {
            case FormingLobbyStatus.Forming:
                ShowFormationWaitAndCountdownUi(self, opponentName: null);
                if (self is { isReady: false })
                    lobbyManager.Value!.SetPlayerReady(LobbyType.Private);
                break;
            case FormingLobbyStatus.Started:
                CountDownTo(view, opponentName: null);
                break;
            case FormingLobbyStatus.Cancelled:
                formationUiState = FormationUIState.None;
                break;
            case FormingLobbyStatus.Failed:
                OnLobbyFormationFailed();
                break;
            default:
                throw InvalidStatus(view);
        }
    }
}
