namespace Gallery;

/// <summary>The options and the settings, reached from the main menu.</summary>
internal sealed class SettingsScreen : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(player => player.Give("basiccurrency", 12450));
        shell.Open<ClientOptionsUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        shell.Hover(shell.Find("Settings").Object);
        visitor.Wait(1);
        visitor.TakePicture("options");

        shell.Press("Settings");
        shell.Press("Music");
        shell.Press("On");
        visitor.Wait(1);
        visitor.TakePicture();
    }
}
