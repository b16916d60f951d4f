using System.Diagnostics;
using Tarvel.Infrastructure;

/// <summary>Players of equal points all begin a ranked search in the same frame, on a server with the embedded services.</summary>
internal static class MatchmakingBenchmark
{
    private const int PlayerCount = 2000;
    private const int WarmUpPlayerCount = 200;

    public static void Run()
    {
        using var cluster = new TestCluster();
        var server = cluster.StartServer();
        var players = new List<TestGameClient>();
        while (players.Count < PlayerCount)
        {
            // Frozen, so that each login does not step all the clients before it.
            players.Add(cluster.StartPlayer(server));
            players[^1].IsFrozen = true;
        }
        players.ForEach(static player => player.IsFrozen = false);
        cluster.Step(frames: 60);

        // A server that has been up for a while has compiled this code.
        var warmUpPlayers = players[..WarmUpPlayerCount];
        MatchAll(cluster, server, warmUpPlayers);
        warmUpPlayers.ForEach(static player => player.Do(() => player.Lobbies.CancelFormation(LobbyType.Matchmade)));
        cluster.Advance(seconds: 3);
        GC.Collect();

        var (seconds, worstFrameMs, worstWorkMs) = MatchAll(cluster, server, players);
        Figures.Print("lobbies", server.StoredLobbies.Count);
        Figures.Print("all_matched_s", seconds);
        Figures.Print("worst_frame_ms", worstFrameMs);

        // The clients share the server's heap here, which makes its collections longer than on a real server.
        Figures.Print("worst_frame_without_gc_ms", worstWorkMs);
    }

    /// <summary>Returns the game time until every client sees a full lobby, and the server's longest frame with and without GC pauses.</summary>
    private static (double Seconds, double WorstFrameMs, double WorstWorkMs) MatchAll(
        TestCluster cluster,
        TestServer server,
        List<TestGameClient> players
    )
    {
        var start = cluster.UtcNow;
        var worstFrameMs = 0.0;
        var worstWorkMs = 0.0;
        foreach (var player in players)
            player.Do(() =>
                player.Lobbies.FormMatchmakingLobby(MatchmakingType.Ranked, MatchmadeLobbyFormer.PlayersPerMatch, static () => { })
            );

        server.IsFrozen = true;
        cluster.StepUntil(() =>
        {
            var pausesBefore = GC.GetTotalPauseDuration();
            var frameStart = Stopwatch.GetTimestamp();
            server.World.Step(TestCluster.FrameSeconds);
            var frameTime = Stopwatch.GetElapsedTime(frameStart);
            var pauses = GC.GetTotalPauseDuration() - pausesBefore;
            worstFrameMs = Math.Max(worstFrameMs, frameTime.TotalMilliseconds);
            worstWorkMs = Math.Max(worstWorkMs, (frameTime - pauses).TotalMilliseconds);
            return players.TrueForAll(static player => player.GetStatus(LobbyType.Matchmade) == FormingLobbyStatus.WaitingDecks);
        });
        server.IsFrozen = false;
        return ((cluster.UtcNow - start).TotalSeconds, worstFrameMs, worstWorkMs);
    }
}
