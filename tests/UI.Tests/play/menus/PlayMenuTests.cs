using Tarvel.Infrastructure;

public sealed class PlayMenuTests
{
    [Fact]
    public void ASearchNeedsAValidDeck()
    {
        using var shell = new TestShell().StartAtMainMenu();
        shell.Open<ClientPlayUI>();

        shell.Press("Ranked");

        shell.WaitForDialog("No valid decks");
        shell.Player.GetStatus(LobbyType.Matchmade).ShouldBeNull();
    }
}
