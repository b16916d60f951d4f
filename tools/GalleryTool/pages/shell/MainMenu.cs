namespace Gallery;

/// <summary>The main menu with its top bar, and a dialog above it.</summary>
internal sealed class MainMenu : ClientPage
{
    public override void Open(TestShell shell) =>
        shell.StartAtMainMenu(player =>
        {
            player.Give("basiccurrency", 12450);
            player.Give("premiumcurrency", 320);
            player.Give("craftingcurrency", 1180);
        });

    public override void Visit(TestShell shell, Visitor visitor)
    {
        visitor.TakePicture();
    }
}
