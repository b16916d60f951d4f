namespace Gallery;

/// <summary>The missions screen, and the ranked screen during a promotion series.</summary>
internal sealed class MissionsAndRank : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player => player.SkipOnboarding());
        shell.Open<ClientMissionsUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(1);
        visitor.TakePicture("missions");

        var screen = shell.Open<ClientRankedUI>();
        shell.ClickThroughSequences();
        screen.OnRankedMatchmakingDataUpdated(RankedStandings.Create(RankedState.LockedLeaguePromotion, points: 270, "WLW"));

        // The tabs belong to the profile, and would change this picture with it.
        shell.UI.HideOverlay<ClientUserProfilePageButtonsUI>();
        visitor.Wait(0.1);
        visitor.TakePicture("ranked");
    }
}
