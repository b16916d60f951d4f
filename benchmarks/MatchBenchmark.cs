using System.Diagnostics;

/// <summary>
/// Matches at once in one server process, with all that a server does for them but the socket. More and more begin, until
/// the main loop no longer keeps 60 frames a second.
/// </summary>
internal static class MatchBenchmark
{
    private const int MaxMatches = 4000;
    private const int Step = 500;
    private const int NewInOneFrame = 20;
    private const double FrameTime = 1 / 60.0;
    private const double TimeToSettle = 1;
    private const double TimeToWatch = 2;
    private const double Punctual = 0.95;

    public static void Run()
    {
        var clock = new Clock(runsByItself: true);
        using var world = new World(clock);
        using var current = world.Enter();
        var boards = new List<Board>();
        var crowd = new Crowd(() => clock.RealTime, 2 * MaxMatches) { Act = player => NextAction(boards[player / 2].players[player % 2]) };
        var server = Serve(world, crowd);
        while (server.NumConnections < 2 * MaxMatches)
            world.Step(FrameTime);

        var errors = 0;
        world.Log.Written += (type, text, _) =>
        {
            if (type is LogType.Log or LogType.Warning)
                return;
            if (errors++ == 0)
                Console.WriteLine(text);
        };
        var empty = Memory();
        var sustained = 0;
        while (boards.Count < MaxMatches)
        {
            for (var target = boards.Count + Step; boards.Count < target; Frame(world))
            for (var i = 0; i < NewInOneFrame; i++)
                boards.Add(Start(server, boards.Count));
            Watch(world, TimeToSettle);
            // Once more if it fails: the machine may have had something else to do.
            if (!KeepsPace(world, boards) && !KeepsPace(world, boards))
                break;
            sustained = boards.Count;
        }
        Console.WriteLine($"errors: {errors}");
        Console.WriteLine($"matches_at_60_fps: {sustained}");
        Console.WriteLine($"kb_per_match: {(Memory() - empty) / boards.Count / 1024}");
    }

    private static NetworkServer Serve(World world, Crowd crowd)
    {
        world.Get<NetworkTransport>().Wire = crowd;
        world.Set(
            new ServerNetworkConfig
            {
                IsInitialised = true,
                isAvailable = true,
                serverScenePath = null,
                privateKeyName = null,
            }
        );
        world.Set(new SharedNetworkConfig { IsInitialised = true });
        var server = new NetworkServer
        {
            userPrefab = new Template(
                "Player",
                static () => new("Player") { Components = [new NetworkEntity { networkTypeId = "Player" }, new NetworkVisibleToOne()] }
            ),
            defaultRebuildObserverFrequency = 1,
        };
        world.Add(new SceneObject("Server") { Components = [server] });
        return server;
    }

    private static Board Start(NetworkServer server, int number)
    {
        var cards = CardsAsset.Instance;
        var host = new BoardServer();
        server.World.Add(new SceneObject("Board") { Components = [host] });
        host.Board.EventLog.Writer = static (_, _) => { };
        for (var seat = 0; seat < 2; seat++)
        {
            var controller = server.AllConnections[2 * number + seat].networkEntity!.AddNetworkBehaviour<ServerController>();
            controller.ID = seat;
            controller.Name = $"Player {seat}";
            controller.Deck = cards[(number + seat) % cards.Count];
            host.Board.Controllers.Add(controller);
        }
        host.StartGame(MatchmakingType.Ranked, 0, null, 0);
        return host.Board;
    }

    private static RequestActionResponse NextAction(Player player)
    {
        foreach (var card in player.state.m_Hand)
            if (card.IsPlayable)
                return new RequestActionResponse(Player.ActionType.Play, card.ID);
        return new RequestActionResponse(Player.ActionType.Draw, 0);
    }

    private static bool KeepsPace(World world, List<Board> boards)
    {
        var times = Watch(world, TimeToWatch);
        var punctual = (double)times.Count(static time => time <= FrameTime) / times.Count;
        Console.WriteLine(
            $"{boards.Count} matches, {boards.Sum(static board => board.players.Sum(static player => player.state.TurnsPlayed))} turns played: a frame takes {times[times.Count / 2] * 1000:0.0} ms, {punctual:P0} in time"
        );
        return punctual >= Punctual;
    }

    /// <summary>What the frames took, the shortest first.</summary>
    private static List<double> Watch(World world, double seconds)
    {
        var times = new List<double>();
        for (var end = world.Clock.RealTime + seconds; world.Clock.RealTime < end; )
            times.Add(Frame(world));
        times.Sort();
        return times;
    }

    private static double Frame(World world)
    {
        var begin = Stopwatch.GetTimestamp();
        world.Step(FrameTime);
        var time = Stopwatch.GetElapsedTime(begin).TotalSeconds;
        MainLoop.Sleep(FrameTime - time);
        return time;
    }

    private static long Memory()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return Process.GetCurrentProcess().WorkingSet64;
    }
}
