using System.Diagnostics;
using Tarvel.Infrastructure;

/// <summary>
/// Returning players log in over UDP to a server with the embedded services, group after group, and then stay idle.
/// When all are in, or the idle frames get too slow, the server is shut down. It takes about a minute and a half.
/// </summary>
internal static class LoginBenchmark
{
    private const int MaxPlayers = 20_000;
    private const int GroupSize = 2500;
    private const int IdleFrames = 120;
    private const double MaxFrameMs = 16;

    public static void Run()
    {
        if (LoginCrowd.RunIfAsked())
            return;

        using var server = new LoginServer(MaxPlayers);
        Figures.Print("profile_kb", server.ProfileBytes / 1024.0);
        Measure(server);
        MeasureShutdown(server);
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
