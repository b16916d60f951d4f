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
        foreach (var (i, t) in new[] { 0.15, 0.25, 0.2, 0.5, 1.5 }.Index())
        {
            visitor.Wait(t);
            visitor.TakePicture($"x a{i}");
        } //X
        visitor.Wait(7);
        visitor.TakePicture("promotion");

        shell.Press("Continue");
        shell.WaitUntil(() => shell.Shows("Loot Chest!"));
        visitor.Wait(0.6);
        visitor.TakePicture("victory");

        shell.Press("Continue");
        visitor.Wait(1.5); //X
        visitor.TakePicture("x cards"); //X
        shell.Press("Continue");
        shell.WaitUntil(() => shell.Shows("+ "));
        visitor.Wait(0.8);
        visitor.TakePicture("missions");
        visitor.Wait(0.9);
        visitor.TakePicture("x m1");
        visitor.Wait(0.9);
        visitor.TakePicture("x m2");
        shell.Press("Continue"); //X
        var d = CreateDigest(false, Create(RankedState.Unlocked, 76), Create(RankedState.Unlocked, 73));
        d.lobbyId = "b";
        shell.UI.GetOverlay<ClientEndMatchOverlayUI>()!.ShowEndMatchUI(d, true);
        visitor.Wait(1.5);
        visitor.TakePicture("x defeat"); //X
        shell.Player.Match.RematchOffered("b"!);
        shell.Press("Continue");
        visitor.Wait(1.5);
        visitor.TakePicture("x defeat2");
        shell.Press("Continue");
        visitor.Wait(1);
        visitor.TakePicture("x rematch");
        shell.Press("Decline");
        visitor.Wait(0.2); //X
        shell.UI.GetSequence<ClientAwardStarterUI>()!.DebugShow();
        foreach (var (i, t) in new[] { 0.8, 1, 3, 1.6, 1.0 }.Index())
        {
            visitor.Wait(t);
            visitor.TakePicture($"x s{i}");
        }
        visitor.Wait(3); //X
        shell.UI.GetSequence<ClientMissionAwardUI>()!.DebugShowAward();
        visitor.Wait(1.5);
        visitor.TakePicture("x award");
        shell.ClickThroughSequences(); //X
        shell.UI.GetSequence<ClientCompleteStarterUI>()!.DebugShow();
        visitor.Wait(2);
        visitor.TakePicture("x complete"); //X
    }
}
