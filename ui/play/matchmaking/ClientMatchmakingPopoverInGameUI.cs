/// <summary>Tells a player who is in a practice match that their search has found an opponent.</summary>
public sealed class ClientMatchmakingPopoverInGameUI(Action onStayed) : MatchmakingPopover
{
    /// <summary>Shows a new popover above the board. Returns null if a more important one is there.</summary>
    /// <param name="onStayed">Called if the player presses "QUIT MATCH", but then does not forfeit.</param>
    public static ClientMatchmakingPopoverInGameUI? Open(double timerStarted, Action onStayed)
    {
        var popover = new ClientMatchmakingPopoverInGameUI(onStayed);
        var content = popover.Build(popover.Crest);
        popover.Initialise(timerStarted);
        if (ClientUI.Instance.GetOverlay<ClientInGameNotificationUI>()!.ShowPopover(popover))
            return popover;
        content.Destroy();
        return null;
    }

    public void Initialise(double timerStarted)
    {
        Initialise(timerStarted, enableAccept: true);
        ShowMatchReady("QUIT MATCH");
    }

    public override PopoverPriority GetPriority() => PopoverPriority.MatchmakingReady;

    protected override void Accept() => Dismiss(() => UIManager.ForceQuitButtonClicked(onStayed));
}
