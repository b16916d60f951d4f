using Tarvel.Infrastructure;

/// <summary>
/// Players of equal points all begin a ranked search in the same frame, on a server with the embedded services. They run in
/// another process, so that the heap and its collections are the server's alone.
/// </summary>
internal static class MatchmakingBenchmark
{
    private const int PlayerCount = 2000;
    private const int WarmUpPlayerCount = 200;
    private const int SettlingFrames = 120;
    private const double DeliverySeconds = 0.1;

    public static void Run()
    {
        using var server = new LoginServer(WarmUpPlayerCount + PlayerCount);

        // A server that has been up for a while has compiled this code.
        MatchAll(server, firstPlayer: PlayerCount, WarmUpPlayerCount);
        LogOutAll(server);

        var (seconds, worstFrameMs, worstWorkMs) = MatchAll(server, firstPlayer: 0, PlayerCount);
        Figures.Print("lobbies", ((MockMatchmakingService)NetworkServices.Instance.MatchmakingService!).Lobbies.Count);
        Figures.Print("all_matched_s", seconds);
        Figures.Print("worst_frame_ms", worstFrameMs);
        Figures.Print("worst_frame_without_gc_ms", worstWorkMs);

        // The server is disposed without a shutdown, which a player in a lobby needs in order to leave it.
        LogOutAll(server);
    }

    private static void LogOutAll(LoginServer server)
    {
        NetworkServer.Instance.DisconnectAll();
        server.RunUntil(static () => SessionTable.Instance.TotalSessions == 0);
    }

    /// <summary>Returns the time until every player is in a full lobby, and the server's longest frame with and without GC pauses.</summary>
    private static (double Seconds, double WorstFrameMs, double WorstWorkMs) MatchAll(LoginServer server, int firstPlayer, int count)
    {
        var crowd = server.StartCrowd(firstPlayer, count);
        server.RunUntil(() => SessionTable.Instance.TotalSessions == count);
        for (var frame = 0; frame < SettlingFrames; frame++)
            server.Step();
        var players = NetworkServer
            .Instance.AllConnections.Select(static connection => connection.networkEntity!.Object.Get<LobbyManagerServer>()!)
            .ToList();
        GC.Collect();

        // The server gets no frame meanwhile, so it finds all requests at once.
        LoginCrowd.BeginSearches(crowd);
        MainLoop.Sleep(DeliverySeconds);

        var worstFrameMs = 0.0;
        var worstWorkMs = 0.0;
        var pausesBefore = GC.GetTotalPauseDuration();
        var seconds = server.RunUntil(() => players.TrueForAll(IsInFullLobby), RecordFrame);
        return (seconds, worstFrameMs, worstWorkMs);

        void RecordFrame(double frameMs)
        {
            var pauses = GC.GetTotalPauseDuration();
            worstFrameMs = Math.Max(worstFrameMs, frameMs);
            worstWorkMs = Math.Max(worstWorkMs, frameMs - (pauses - pausesBefore).TotalMilliseconds);
            pausesBefore = pauses;
        }
    }

    private static bool IsInFullLobby(LobbyManagerServer player) =>
        player.GetFormationView(LobbyType.Matchmade)?.Status == FormingLobbyStatus.WaitingDecks;
}
