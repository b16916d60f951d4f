using System.Diagnostics;
using Tarvel.Infrastructure;

/// <summary>
/// Returning players log in over UDP to a server with the embedded services, group after group, and then stay idle.
/// When all are in, or the idle frames get too slow, the server is shut down. Before that, a smaller server is measured while a crowd
/// comes and leaves at once. It takes about two minutes.
/// </summary>
internal static class LoginBenchmark
{
    private const int MaxPlayers = 20_000;
    private const int GroupSize = 2500;
    private const int IdleFrames = 120;
    private const double MaxFrameMs = 16;
    private const int CrowdSize = 500;

    public static void Run()
    {
        if (LoginCrowd.RunIfAsked())
            return;

        MeasureCrowd();
        using var server = new LoginServer(MaxPlayers);
        Figures.Print("profile_kb", server.ProfileBytes / 1024.0);
        Measure(server);
        MeasureShutdown(server);
    }

    /// <summary>Measures how long one player waits for answers meanwhile. The login of each other player must succeed at once.</summary>
    private static void MeasureCrowd()
    {
        using var server = new LoginServer(CrowdSize + 1);
        var logins = 0;
        NetworkServer.Instance.OnPlayerCreated += _ => logins++;
        using var player = new CallingPlayer(number: CrowdSize, server);
        server.RunUntil(() => logins == 1);

        var crowd = server.StartCrowd(firstPlayer: 0, CrowdSize, maxLoggingIn: CrowdSize);
        server.RunUntil(() => logins == 1 + CrowdSize);
        Figures.Print("wait_while_500_log_in_ms", Math.Round(player.TakeLongestWaitMs()));

        LoginCrowd.LeaveAndReturn(crowd);
        server.RunUntil(() => logins == 1 + 2 * CrowdSize);
        Figures.Print("wait_while_500_return_ms", Math.Round(player.TakeLongestWaitMs()));
    }

    private static void Measure(LoginServer server)
    {
        var sessions = SessionTable.Instance;
        var emptyBytes = GC.GetTotalMemory(forceFullCollection: true);
        var loginSeconds = 0.0;
        var idlePlayers = 0;
        while (idlePlayers == sessions.TotalSessions && idlePlayers < MaxPlayers)
        {
            server.StartCrowd(idlePlayers, GroupSize);
            server.RunUntil(() => sessions.TotalSessions > idlePlayers);
            var seconds = server.RunUntil(() => sessions.TotalSessions == idlePlayers + GroupSize);
            loginSeconds += seconds;

            var frameMs = Figures.Percentile(Enumerable.Range(0, IdleFrames).Select(_ => server.Step()), 95);
            Console.WriteLine(
                $"  {sessions.TotalSessions} players: {GroupSize / seconds:F0} logins a second, idle frames up to {frameMs:F1} ms"
            );
            if (frameMs >= MaxFrameMs)
                break;
            idlePlayers += GroupSize;
        }

        Figures.Print("logins_per_second", Math.Round(sessions.TotalSessions / loginSeconds));
        Figures.Print(
            "kb_per_player",
            Math.Round((GC.GetTotalMemory(forceFullCollection: true) - emptyBytes) / 1024.0 / sessions.TotalSessions)
        );
        Figures.Print("idle_players", Math.Min(idlePlayers, sessions.TotalSessions));
    }

    /// <summary>Stops the server as an operator does, which saves every player.</summary>
    private static void MeasureShutdown(LoginServer server)
    {
        var isComplete = false;
        var elapsed = Stopwatch.StartNew();
        ServerShutdown.Instance.RequestShutdown(() => isComplete = true);
        var worstFrameMs = elapsed.Elapsed.TotalMilliseconds;
        while (!isComplete)
            worstFrameMs = Math.Max(worstFrameMs, server.Step());
        Figures.Print("shutdown_s", elapsed.Elapsed.TotalSeconds);
        Figures.Print("shutdown_worst_frame_ms", Math.Round(worstFrameMs));
    }
}
