namespace Gallery;

/// <summary>The main menu with its top bar, two of its heroes, and what lies above it when the connection goes.</summary>
internal sealed class MainMenu : ClientPage
{
    public override void Open(TestShell shell) => shell.StartAtMainMenu(TestShell.GiveBelongings);

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.Wait(1);
        visitor.TakePicture();

        shell.UI.GetScreen<ClientMainMenuUI>()!.HeroSelector.Select(heroID: 3002);
        shell.Hover(shell.Find("Missions").Object);
        visitor.Wait(1);
        visitor.TakePicture("another hero");

        shell.UI.GetController<MatchRejoinController>().ShowRejoinMatchDialog(new FormingLobbyView());
        visitor.Wait(0.5);
        visitor.TakePicture("dialog");
    }
}
