public sealed class MatchRejoinTests : IDisposable
{
    private readonly TestShell shell = new();

    private bool IsOnBoard => shell.UI.IsInGame && shell.World.Find<UIGameBoard>() != null && !ClientUI.IsPreGameLoadingScreenActive();

    [Fact]
    public void ADisconnectDuringAMatchRejoinsItWithoutADialog()
    {
        StartAndRejoinAtTheMainMenu();
        var firstBoard = shell.World.Find<UIGameBoard>();

        shell.CutConnection();
        shell.WaitUntil(() => shell.Shows("when the next turn begins"));
        shell.WaitUntil(() => firstBoard == null && IsOnBoard);

        shell.Dialog.IsShown.ShouldBeFalse();
        shell.UI.CurrentScreen.ShouldBeNull();
        ClientUI.LastGameEntryWasRejoin().ShouldBeTrue();
    }

    /// <summary>The server does this to a player whose board takes over a minute to load.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APlayerWhoIsPutOutOfARunningMatchIsAskedToRejoinIt(bool isLoading)
    {
        StartWithAnAbandonedMatch();
        shell.Press("Rejoin");
        shell.WaitUntil(() => isLoading ? LocalPlayer.Get<BoardClient>() is not null : IsOnBoard);

        shell.Player.DoOnServer<ServerController>(static seat => seat.EndGame(static () => { }));
        shell.WaitForDialog("Rejoin Match?");
        shell.UI.CurrentScreen.ShouldBeOfType<ClientMainMenuUI>();
        shell.Press("Rejoin");

        shell.WaitUntil(() => IsOnBoard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALateAnswerDoesNotInterruptTheNextMatch(bool isConnectionLost)
    {
        var isUnknown = true;
        StartAndRejoinAtTheMainMenu();
        shell.Player.GiveDeck(PlayerMatchExt.DefaultDeckId);
        shell.Player.DoOnServer<ActiveMatchPlayerServer>(match => match.Run(ExceedTheLimit(match)));
        shell.Player.DoOnServer<ServerController>(static seat => seat.EndGame(static () => { }));
        shell.WaitForMatchEnd();

        shell.StartPractice();
        isUnknown = isConnectionLost;
        shell.WaitForBoard();
        if (isConnectionLost)
        {
            // After this pause the question has just been answered. It is due again in two seconds, during the new login.
            shell.Server.IsFrozen = true;
            shell.Wait(3);
            shell.Server.IsFrozen = false;
            shell.Wait(0.5);

            shell.Server.IsFrozen = true;
            shell.CutConnection();
            shell.Wait(3);
        }

        shell.Dialog.IsShown.ShouldBeFalse();

        // The server then answers as it does while the lobby service is away.
        IEnumerator<Wait?> ExceedTheLimit(ActiveMatchPlayerServer match)
        {
            while (isUnknown)
            {
                for (var call = 0; call < 40; call++)
                    match.FindExistingMatch(static _ => { });
                yield return null;
            }
        }
    }

    [Fact]
    public void AServerThatStaysAwayEndsTheMatchOnTheLoaderScreen()
    {
        StartAndRejoinAtTheMainMenu();

        shell.Server.Kill();
        shell.WaitForDialog("Disconnected");

        shell.WaitFor<ClientLoaderUI>();
        shell.UI.IsInGame.ShouldBeFalse();
    }

    [Fact]
    public void ADisconnectWhileTheQuestionIsOpenDoesNotAskTwice()
    {
        StartWithAnAbandonedMatch();

        shell.CutConnection();
        shell.WaitUntil(static () => LocalPlayer.IsOnline);
        shell.Wait(1);
        shell.Press("Rejoin");

        shell.WaitUntil(() => shell.Shows("when the next turn begins"));
        shell.WaitUntil(() => IsOnBoard);
        shell.Dialog.IsShown.ShouldBeFalse();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AJoinWithoutAReplyForfeitsNothing(bool isCut)
    {
        StartWithAnAbandonedMatch();
        shell.Server.IsFrozen = true;
        shell.Press("Rejoin");
        if (isCut)
            shell.CutConnection();
        else
            shell.Cluster.Advance(Subscriptions.ReplyTimeoutSeconds + 1);
        shell.Server.IsFrozen = false;

        shell.WaitForDialog("Rejoin Match?");
        shell.Press("Rejoin");

        shell.WaitUntil(() => IsOnBoard);
    }

    [Fact]
    public void TheGameCanBeClosedBeforeTheAnswerArrives()
    {
        shell.StartAtMainMenu();
        shell.Player.Do(shell.UI.GetController<MatchRejoinController>().AskAtMainMenu);

        shell.Player.Stop();
    }

    public void Dispose() => shell.Dispose();

    private void StartAndRejoinAtTheMainMenu()
    {
        StartWithAnAbandonedMatch();
        shell.Press("Rejoin");
        shell.WaitUntil(() => IsOnBoard);
    }

    private void StartWithAnAbandonedMatch()
    {
        shell.StartAtMainMenu(TestShell.AbandonMatch);
        shell.WaitForDialog("Rejoin Match?");
    }
}
