/// <summary>Tells a player who is in a practice match that their search has found an opponent.</summary>
public sealed class ClientMatchmakingPopoverInGameUI : MatchmakingPopover
{
    /// <summary>Shows a new popover above the board. Returns null if a more important one is there.</summary>
    public static ClientMatchmakingPopoverInGameUI? Open(double timerStarted)
    {
        var popover = new ClientMatchmakingPopoverInGameUI();
        var content = popover.Build(Crest);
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

    protected override void Accept() => Dismiss(UIManager.ForceQuitButtonClicked);
}
