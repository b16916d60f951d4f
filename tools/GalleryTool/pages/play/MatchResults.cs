using static RankedStandings;

namespace Gallery;

/// <summary>The awards after a ranked victory that wins a promotion, a level and a mission.</summary>
internal sealed class MatchResults : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(TestShell.GiveBelongings);
        var before = Create(RankedState.LockedLeaguePromotion, points: 180, "WLW");
        var digest = CreateDigest(hasWon: true, before, Create(RankedState.Unlocked, points: 180, "WLWW"));
        digest.numberOfCardsLevelledUp = 3;
        digest.missions = SampleResults.Missions();
        shell.UI.GetOverlay<ClientEndMatchOverlayUI>()!.ShowEndMatchUI(digest, showRematchOptions: true);
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(7);
        visitor.TakePicture("promotion");

        shell.Press("Continue");
        shell.WaitUntil(() => shell.Shows("Loot Chest!"));
        visitor.Wait(0.6);
        visitor.TakePicture("victory");
    }
}
