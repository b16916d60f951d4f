using Tarvel.Infrastructure;

public sealed class LobbyFormationTests : IDisposable
{
    private readonly TestShell shell = new TestShell().StartAtMainMenu(static player => player.SkipOnboarding());

    [Fact]
    public void ACountdownWaitsForItsScreenAndOneLongFrameEndsItOnce()
    {
        var screen = shell.UI.LobbyFormationScreen!;

        // Both players must head for the place of the first one's hero.
        var lobby = new FormingLobbyView
        {
            lobbyId = "lobby",
            matchedPlayers = [new() { selectedDeckHeroId = 3002 }, new() { selectedDeckHeroId = 1001, isCurrentPlayer = true }],
        };
        List<string> completed = [];
        screen.InitialiseNewLobby(forTutorial: false, selectedHeroId: null, opponentName: null);
        screen.BeginCountdown(lobby, completed.Add);
        shell.Cluster.Advance(ClientLobbyFormationUI.COUNTDOWN_TIME + 1);
        screen.IsCountingDown().ShouldBeFalse();

        shell.Open<ClientLobbyFormationUI>();
        shell.Wait(1);
        shell.Shows("Anvil Peaks").ShouldBeTrue();
        screen.CountdownTimeLeft = 0.01f;
        shell.Cluster.Step();
        completed.ShouldBe(["lobby"]);
        ClientUI.IsPreGameLoadingScreenActive().ShouldBeTrue();

        shell.Wait(1);
        completed.Count.ShouldBe(1);
        screen.IsCountingDown().ShouldBeTrue();
    }

    [Fact]
    public void ARepeatedStatusDoesNotStartTheCountdownAgain()
    {
        var screen = shell.UI.LobbyFormationScreen!;
        shell.StartPractice();
        shell.WaitUntil(() => screen.CountdownTimeLeft < 4);

        RepeatStatus();
        screen.CountdownTimeLeft!.Value.ShouldBeLessThan(4);

        shell.WaitForBoard();
        RepeatStatus();
        shell.UI.CurrentScreen.ShouldBeNull();

        void RepeatStatus()
        {
            var view = shell.Player.Lobbies.GetFormationView(LobbyType.Private)!;
            shell.Player.Do(() => shell.UI.GetController<ClientLobbyFormationController>().OnLobbyUpdated(LobbyType.Private, view));
            shell.Wait(0.5);
        }
    }

    [Fact]
    public void ADisconnectDuringTheCountdownDoesNotStrandThePlayer()
    {
        shell.StartPractice();

        shell.CutConnection();

        shell.WaitFor<ClientMainMenuUI>();
        shell.Wait(1);
        ClientUI.IsPreGameLoadingScreenActive().ShouldBeFalse();
    }

    [Fact]
    public void APracticeRematchStartsWhileTheAwardsAreShown()
    {
        shell.StartPractice();
        shell.WaitForBoard();
        shell.Forfeit();
        shell.WaitForMatchEnd();

        shell.Press("Rematch");

        shell.WaitForBoard();
        shell.CurrentSequence.ShouldBeNull();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EitherSideCanCancelAChallengeThatWaits(bool playerCancels)
    {
        var view = new FormingLobbyView
        {
            Status = FormingLobbyStatus.WaitingDecks,
            matchedPlayers = [new() { isCurrentPlayer = true, isReady = true }, new() { displayName = "Bob" }],
        };
        var controller = shell.UI.GetController<ClientLobbyFormationController>();
        controller.OnLobbyUpdated(LobbyType.Challenge, view);
        shell.WaitFor<ClientLobbyFormationUI>();
        shell.Shows("Waiting for Bob").ShouldBeTrue();

        if (playerCancels)
            shell.Press("Cancel");
        view.Status = FormingLobbyStatus.Cancelled;
        controller.OnLobbyUpdated(LobbyType.Challenge, view);
        if (!playerCancels)
        {
            shell.WaitForDialog("Match cancelled");
            shell.Press("OK");
        }

        shell.WaitFor<ClientMainMenuUI>();
        shell.Dialog.IsShown.ShouldBeFalse();
    }

    public void Dispose() => shell.Dispose();
}
