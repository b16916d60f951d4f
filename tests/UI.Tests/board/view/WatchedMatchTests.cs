public class WatchedMatchTests
{
    /// <summary>One of each mode, twice; <c>tools/board soak</c> plays hundreds.</summary>
    [Fact]
    public void TheAnimationsKeepTheBoardEqualToTheMatch()
    {
        using var soak = new BoardSoak();
        for (var number = 0; number < 6; number++)
            soak.Play(number).ShouldBeEmpty($"match {number}");
        soak.Refreshes.ShouldBeGreaterThan(100);
    }

    [Fact]
    public void AClientPlaysOnAColdBoardAWarmOneAndOneThatWasUnloaded()
    {
        using var network = new TestNetwork(() => [], () => []);
        var client = network.Join();
        var errors = new List<string>();
        var views = new List<CheckedBoard>();
        var loadingScreenFades = 0;
        var gamesEnded = 0;
        using (client.World.Enter())
        {
            client.World.Resources.Add(new Template("UIBoard", BuildView), "UIBoard");
            BoardScene.Register();
            BoardScene.Instance.FadeOutLoadingScreen = (_, done) =>
            {
                loadingScreenFades++;
                done();
            };
            BoardClient.onGameEnded = () => gamesEnded++;
        }

        PlayMatch(seed: 1);
        PlayMatch(seed: 2);
        client.World.Scenes.Unload(BoardScene.Name);
        network.Step();
        PlayMatch(seed: 3);

        views.Select(static view => view.WarmStart).ShouldBe([false, true, false]);
        views.ShouldAllBe(static view => view.Refreshes > 0);
        loadingScreenFades.ShouldBe(3);
        errors.Concat(network.Errors).ShouldBeEmpty();

        SceneObject BuildView()
        {
            views.Add(new CheckedBoard(errors.Add));
            return new SceneObject { Components = [views[^1]] };
        }

        void PlayMatch(int seed)
        {
            using (client.World.Enter())
                client.Client.PlayerNetworkEntity!.AddNetworkBehaviour<BoardClient>();
            using (network.World.Enter())
            {
                var random = new RandomEntry(seed);
                IDeck[] decks = [RandomMatch.FindDeck(CardsAsset.Instance, random), RandomMatch.FindDeck(CardsAsset.Instance, random)];
                new MatchTable(network.Server, random).Start([client.OnServer.networkEntity!], decks, MatchmakingType.None);
            }

            for (var frame = 0; gamesEnded < seed; frame++)
            {
                frame.ShouldBeLessThan(50_000, string.Join('\n', errors.Concat(network.Errors)));
                network.Step(1, 0.25);
            }
            network.Step(10, 0.25);
            using (network.World.Enter())
                client.OnServer.networkEntity!.Object.Get<ServerController>()!.DestroyNetworkBehaviour();
            network.Step(2);
        }
    }
}
