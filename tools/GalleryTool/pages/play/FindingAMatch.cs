using Tarvel.Infrastructure;

namespace Gallery;

/// <summary>The play menus, a ranked search with its popovers, and the countdown.</summary>
internal sealed class FindingAMatch : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player => player.SkipOnboarding());
        shell.Open<ClientPlayUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.TakePicture("x menu"); //X
        shell.Press("Practice");
        visitor.Wait(1);
        shell.Hover(shell.Find("Foxfire Mask").Object);
        visitor.Wait(0.5);
        visitor.TakePicture("practice");

        shell.Press("Home");
        shell.StartSearch(MatchmakingType.Ranked);
        shell.Press("Searching"); //X
        visitor.Wait(0.5); //X
        visitor.TakePicture("x info"); //X
        shell.Open<ClientPlayUI>();
        var opponent = shell.Cluster.StartHeadlessPlayer(shell.Server, "Oddny");
        opponent.SkipOnboarding();
        opponent.Search(MatchmakingType.Ranked);
        shell.WaitUntil(() => shell.Shows("Your ranked match is ready!"));
        visitor.Wait(5);
        visitor.TakePicture("ready");

        shell.Press("Ready!");
        visitor.Wait(1); //X
        visitor.TakePicture("x deck"); //X
        shell.ChooseFirstDeck();
        visitor.Wait(2.5); //X
        visitor.TakePicture("x searching"); //X
        opponent.Accept(LobbyType.Matchmade, "Astral");
        shell.WaitUntil(() => shell.UI.LobbyFormationScreen!.IsCountingDown());
        visitor.Wait(1.2);
        visitor.TakePicture("countdown");
        visitor.Wait(3.42); //X
        visitor.TakePicture("x flight"); //X
    }
}
