/// <summary>A lobby service that does not answer after the player has lost the connection to a match.</summary>
public sealed class LobbyOutageTests
{
    [Fact]
    public void ThePlayerIsLedFromTheBoardToTheMenuAndCanRejoinFromThere()
    {
        using var cluster = new TestCluster();
        cluster.StartBackend();
        using var shell = new TestShell(cluster.StartServer()) { FailsOnErrors = false };
        shell.StartAtMainMenu(TestShell.AbandonMatch);
        Rejoin();

        cluster.Web.Filter = static message => !message.Text.Contains("\"getLobby\"");
        shell.CutConnection();
        ForgetLobby();
        shell.WaitForDialog("Disconnected");
        shell.Press("OK");
        shell.WaitFor<ClientMainMenuUI>();
        shell.Wait(20);
        shell.Dialog.IsShown.ShouldBeFalse();

        cluster.Web.Filter = static _ => true;
        Rejoin();

        void Rejoin()
        {
            shell.WaitForDialog("Rejoin Match?");
            shell.Press("Rejoin");
            shell.WaitForBoard();
        }

        // Otherwise the server, which also hosts the match, would know the lobby without asking.
        void ForgetLobby()
        {
            var match = shell.Server.Matches.Single();
            foreach (var id in match.Lobby.PlayersInLobby.Select(static player => player.profileId).Append(match.HostId))
                shell.Server.Services.MatchmakingService!.UnregisterInterestInLobby(match.LobbyId, id);
        }
    }
}
