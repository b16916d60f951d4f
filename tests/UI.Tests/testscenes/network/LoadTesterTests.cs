/*
 * Checks clients that play matches by themselves: LoadTester, set up through environment
 * variables, and Simple, which needs a login and one press to begin. StartTester builds a shell
 * with the settings in place, and the tests then advance the cluster until a log line, an error or
 * a state appears. Repeated work is measured with CountLines, which counts the log lines that
 * contain a text.
 */
using Tarvel.Infrastructure;

public sealed class LoadTesterTests
{
    private const string MatchOver = "Match over - starting again";
    private const string MonitorWord = "tester-word";

    private static DeckAsset Deck => CardsAsset.Instance.Single(static deck => deck.Id == PlayerMatchExt.DefaultDeckId);

    /// <summary>
    /// The two settings differ only in the capital letter: "True" gives AI lobbies, "true"
    /// matchmade ones.
    /// </summary>
    [Theory]
    [InlineData("True", "Creating AI lobby")]
    [InlineData("true", "Creating matchmade lobby")]
    public void ForfeitsOneMatchAfterAnotherWithoutRenderingAFace(string casualMatch, string expectedLine)
    {
        using var shell = StartTester(new() { ["CASUAL_MATCH"] = casualMatch });

        shell.Cluster.AdvanceUntil(() => CountLines(shell, MatchOver) == 2);

        CountLines(shell, expectedLine).ShouldBe(2);
        CountLines(shell, "Forfeiting match").ShouldBe(2);
        // Two whole matches must pass without one render job.
        UICardManager.Instance.TotalJobsProcessed.ShouldBe(0);
    }

    [Theory]
    [InlineData("false")]
    [InlineData("true")]
    public void ARefusedDeckIsLogged(string casualMatch)
    {
        using var shell = StartTester(new() { ["CASUAL_MATCH"] = casualMatch });
        shell.FailsOnErrors = false;
        // Set before time is advanced, so that the server's refusal of the built-in deck is in
        // force when the tester asks for a match.
        shell.Server.Do(static () => ServerSystemConfig.Instance.isProductionServer = true);

        shell.Cluster.AdvanceUntil(() => shell.Cluster.Errors.Count > 0);

        shell.Cluster.Errors[0].ShouldContain($"the built-in deck \"{Deck.Id}\"");
    }

    [Fact]
    public void OnePassRunsAfterLostConnectionsAndACancelledSearch()
    {
        const string Searching = "Creating matchmade lobby";
        using var shell = StartTester(new() { ["CASUAL_MATCH"] = "true" });
        for (var pass = 1; pass <= 2; pass++)
        {
            // Waiting for the exact count ties each cut to its own new search.
            shell.WaitUntil(() => CountLines(shell, Searching) == pass);
            shell.CutConnection();
        }
        shell.WaitUntil(static () => LocalPlayer.Get<LobbyManagerClient>()?.IsFormationInProgress(LobbyType.Matchmade) == true);
        shell.Player.Lobbies.CancelFormation(LobbyType.Matchmade);

        shell.Cluster.AdvanceUntil(() => CountLines(shell, MatchOver) > 0);

        // Two searches cut off, one cancelled and one that leads to a match make 4.
        CountLines(shell, Searching).ShouldBe(4);
    }

    [Theory]
    [InlineData("wrong", false)]
    [InlineData(MonitorWord, true)]
    public void OnlyTheMonitorsCommandWordShutsTheTesterDown(string word, bool shutsDown)
    {
        using var shell = StartTester([]);
        // With a refused word errors are tolerated; an accepted shutdown must log none.
        shell.FailsOnErrors = shutsDown;
        shell.WaitUntil(static () => LocalPlayer.IsOnline);
        using var monitor = new RawRpcPeer(shell.Cluster.Web, "ws://127.0.0.1:12000");
        shell.Cluster.StepUntil(() => monitor.HasOpened);

        monitor.Verify(word, word);
        monitor.Request("requestShutdown");
        shell.Wait(1);

        shell.Player.IsRunning.ShouldBe(!shutsDown);
        // An accepted request is answered once; a refused one gets no reply.
        monitor.Received.Count.ShouldBe(shutsDown ? 1 : 0);
    }

    [Theory]
    [InlineData("TARGET_FRAME_RATE", "fast")]
    [InlineData("DORY_CONNECTION_TYPE", "PIGEON")]
    public void AWrongSettingEndsTheProcess(string name, string value)
    {
        using var shell = StartTester(new() { [name] = value });
        shell.FailsOnErrors = false;

        shell.Cluster.StepUntil(() => !shell.Player.IsRunning);

        shell.Cluster.Errors.ShouldHaveSingleItem().ShouldContain(value);
    }

    [Theory]
    [InlineData(LobbyType.Private)]
    [InlineData(LobbyType.Matchmade)]
    public void TheSimpleClientPlaysAgainByItself(LobbyType lobbyType)
    {
        using var shell = new TestShell();
        shell.World.Add(FormationFrontEnd.Create());
        shell.World.Add(new Simple(Deck, lobbyType).Build());
        shell.Wait(1);
        shell.Shows("Matchmake").ShouldBeFalse();

        shell.Press("Log in");
        shell.WaitUntil(() => shell.Shows("Matchmake"));
        shell.Press("Matchmake");
        shell.WaitForBoard();
        shell.EndMatchAgainstAI(playerWins: true);
        shell.Cluster.AdvanceUntil(() => !shell.UI.IsInGame);

        // The second board has to come without another press.
        shell.WaitForBoard();
    }

    private static TestShell StartTester(Dictionary<string, string> variables)
    {
        var shell = new TestShell();
        // Must come before LoadTester is added, so that it finds the settings when it starts.
        // GetValueOrDefault gives null for a name that isn't in the dictionary.
        ProcessEnvironment.Instance.Read = variables.GetValueOrDefault;
        shell.World.Set(new HostSecrets { MonitorWord = MonitorWord });
        shell.World.Add(FormationFrontEnd.Create());
        shell.World.Add(new SceneObject { Components = [new LoadTester(Deck)] });
        return shell;
    }

    private static int CountLines(TestShell shell, string text)
    {
        // Holding the lock keeps writers that take the same lock from changing the list while
        // Count walks through it.
        lock (shell.Cluster.LogLines)
            return shell.Cluster.LogLines.Count(line => line.Contains(text));
    }
}
