using Tarvel.Infrastructure;

/// <summary>What the popovers about a casual or ranked search share.</summary>
public abstract class MatchmakingPopover : ClientPopoverAcceptDecline
{
    public const float ReadySeconds = 45;

    protected const string Crest = "play";

    protected readonly NetworkBehaviourRef<LobbyManagerClient> lobbyManagerClient = new();

    private bool isCleared;

    protected bool IsRanked => lobbyManagerClient.Value?.GetFormationView(LobbyType.Matchmade)?.MatchmakingType == MatchmakingType.Ranked;

    /// <summary>Takes the popover away without an answer.</summary>
    public void ClearPopup()
    {
        timerRunning = false;
        isCleared = true;
        if (IsLive)
            Dismiss();
    }

    protected void ShowMatchReady(string acceptText)
    {
        SetTexts(IsRanked ? "Your ranked match is ready!" : "Your casual match is ready!", "DECLINE", acceptText);
        StartTimer(ReadySeconds);

        // A search can take minutes, so the player may be looking elsewhere.
        AudioManager.Instance.PlayOncePerFrame("FoundGamePing");
    }

    protected void SetTexts(string message, string declineText, string acceptText)
    {
        messageText.Text = message;
        declineButtonText.Text = declineText;
        acceptButtonText.Text = acceptText;
    }

    protected void StartTimer(float seconds)
    {
        acceptancePeriod = seconds;
        timerRunning = true;
    }

    protected override void Decline() => Dismiss(() => lobbyManagerClient.Value?.CancelFormation(LobbyType.Matchmade));

    protected override void OnStarted()
    {
        // It was cleared while it waited for another popover to slide out.
        if (isCleared)
            Dismiss();
    }
}
