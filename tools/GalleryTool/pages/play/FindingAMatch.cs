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
        shell.Press("Practice");
        visitor.Wait(1);
        shell.Hover(shell.Find("Foxfire Mask").Object);
        visitor.Wait(0.5);
        visitor.TakePicture("practice");

        shell.Press("Home");
        shell.StartSearch(MatchmakingType.Ranked);
        shell.Open<ClientPlayUI>();
        var opponent = shell.Cluster.StartHeadlessPlayer(shell.Server, "Oddny");
        opponent.SkipOnboarding();
        opponent.Search(MatchmakingType.Ranked);
        shell.WaitUntil(() => shell.Shows("Your ranked match is ready!"));
        visitor.Wait(0.3);

        shell.Press("Ready!");
        shell.ChooseFirstDeck();
        opponent.Accept(LobbyType.Matchmade, "MountainBastion");
        shell.WaitUntil(() => shell.UI.LobbyFormationScreen!.IsCountingDown());
        visitor.Wait(1.2);
        visitor.TakePicture("countdown");
    }
}
