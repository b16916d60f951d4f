using System.Diagnostics;

/// <summary>
/// Matches at once in one server process: first without a socket, then over real UDP on loopback. More and more matches
/// begin, until the main loop no longer keeps 60 frames a second or a client is dropped.
/// </summary>
internal static class MatchBenchmark
{
    private const int MaxMatches = 4000;
    private const int MaxUdpMatches = 2000; // what the shipped maxConnections allows
    private const int MatchesPerStep = 500;
    private const int NewMatchesPerFrame = 20;
    private const double SettleSeconds = 0.5;
    private const double LastSettleSeconds = 6; // a match is cheap until its first turn
    private const double WatchSeconds = 1.5;
    private const double ConnectTimeoutSeconds = 20;
    private const double MinShareInTime = 0.95;

    public static void Run()
    {
        var (matches, kilobytesPerMatch, errors) = RunInMemory();
        var (udpMatches, udpErrors) = RunOverUdp();
        Console.WriteLine($"errors: {errors + udpErrors}");
        Console.WriteLine($"matches_at_60_fps: {matches}");
        Console.WriteLine($"kb_per_match: {kilobytesPerMatch}");
        Console.WriteLine($"udp_matches: {udpMatches}");
    }

    private static (int Matches, long KilobytesPerMatch, int Errors) RunInMemory()
    {
        using var server = new MatchServer(MaxMatches);
        server.Listen(server.Crowd, static connection => connection.ConnectionId);
        WaitForPlayers(server, 2 * MaxMatches);
        var emptyBytes = MeasureMemory();
        var matches = Ramp(server, MaxMatches, connectPlayers: static _ => { });
        return (matches, (MeasureMemory() - emptyBytes) / server.Matches / 1024, server.Errors);
    }

    private static (int Matches, int Errors) RunOverUdp()
    {
        using var server = new MatchServer(MaxUdpMatches);
        var transport = new UdpTransport();
        var hostId = server.Listen(transport, static connection => UdpCrowd.GetPlayer(connection.IpAddress));
        using var clients = new UdpCrowd(server.Crowd, transport.GetPort(hostId));
        return (Ramp(server, MaxUdpMatches, clients.GrowTo), server.Errors);
    }

    /// <summary>Returns the greatest number of matches at which the server kept its pace.</summary>
    private static int Ramp(MatchServer server, int maxMatches, Action<int> connectPlayers)
    {
        var sustained = 0;
        for (var target = MatchesPerStep; target <= maxMatches; target += MatchesPerStep)
        {
            connectPlayers(2 * target);
            if (!WaitForPlayers(server, 2 * target))
                break;
            for (; server.Matches < target; server.Step())
            for (var i = 0; i < NewMatchesPerFrame; i++)
                server.StartMatch();
            Watch(server, target == maxMatches ? LastSettleSeconds : SettleSeconds);
            // A second try, because the machine may have had something else to do.
            if (!KeepsPace(server) && !KeepsPace(server))
                break;
            sustained = target;
        }
        return sustained;
    }

    private static bool WaitForPlayers(MatchServer server, int count)
    {
        for (var end = server.Now + ConnectTimeoutSeconds; server.Players < count && server.Now < end; )
            server.Step();
        return server.Players >= count && server.DroppedPlayers == 0;
    }

    private static bool KeepsPace(MatchServer server)
    {
        var times = Watch(server, WatchSeconds);
        var shareInTime = (double)times.Count(static time => time <= MatchServer.FrameSeconds) / times.Count;
        Console.WriteLine(
            $"{server.Matches} matches, {server.TurnsPlayed} turns played, {server.DroppedPlayers} players dropped: "
                + $"a frame takes {times[times.Count / 2] * 1000:0.0} ms, {shareInTime:P0} in time"
        );
        return shareInTime >= MinShareInTime && server.DroppedPlayers == 0;
    }

    /// <summary>Returns the seconds that each frame took, sorted.</summary>
    private static List<double> Watch(MatchServer server, double seconds)
    {
        var times = new List<double>();
        for (var end = server.Now + seconds; server.Now < end; )
            times.Add(server.Step());
        times.Sort();
        return times;
    }

    private static long MeasureMemory()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return Process.GetCurrentProcess().WorkingSet64;
    }
}
