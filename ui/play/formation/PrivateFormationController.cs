using Tarvel.Infrastructure;

/// <summary>Leads into tutorials, practice matches and rematches. The server knows the deck, so nothing is asked.</summary>
public sealed class PrivateFormationController : FormationController
{
    /// <summary>Longer than one request to the lobby service can take.</summary>
    private const double MaxReadySeconds = 40;

    private const float ReadyRetrySeconds = 5;

    private Routine? readying;

    public override void OnLobbyUpdated(FormingLobbyView view)
    {
        // A late answer would otherwise report the failure of a lobby that is over.
        if (view.Status != FormingLobbyStatus.Forming)
            readying?.Stop();

        var self = view.GetSelf();
        switch (view.Status)
        {
            case FormingLobbyStatus.Forming:
                ShowFormationWaitAndCountdownUi(self, opponentName: null);
                if (self is { isReady: false } && readying is not { HasEnded: false })
                    readying = Run(GetReady());
                break;
            case FormingLobbyStatus.Started:
                CountDownTo(view, opponentName: null);
                break;
            case FormingLobbyStatus.Cancelled:
                LeaveFormationScreen();
                break;
            case FormingLobbyStatus.Failed:
                OnLobbyFormationFailed();
                break;
            default:
                throw InvalidStatus(view);
        }
    }

    /// <summary>An answer that was lost with the connection never comes.</summary>
    protected override void OnCreated() => this.WhileAlive.OnLoggedOut(_ => readying?.Stop());

    /// <summary>
    /// The server fails to mark the player as ready while its lobby service is away, and sends no reply if its handler throws. The
    /// lobby would then wait for ever.
    /// </summary>
    private IEnumerator<Wait?> GetReady()
    {
        var deadline = Clock.RealTime + MaxReadySeconds;
        while (lobbyManager.Value is { } lobbies && lobbies.IsFormationInProgress(LobbyType.Private))
        {
            var answer = new WaitForCallback<bool>(reply => lobbies.SetPlayerReady(LobbyType.Private, reply));
            var replyDeadline = Clock.RealTime + Subscriptions.ReplyTimeoutSeconds;
            yield return Wait.Until(() => answer.IsDone || Clock.RealTime > replyDeadline);
            if (answer.Result)
                yield break;
            if (Clock.RealTime > deadline)
            {
                lobbies.CancelFormation(LobbyType.Private);
                OnLobbyFormationFailed();
                yield break;
            }
            yield return Wait.RealSeconds(ReadyRetrySeconds);
        }
    }
}
