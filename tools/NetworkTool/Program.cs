using System.Diagnostics;

switch (args)
{
    case ["fuzz", var count]:
        Fuzz(int.Parse(count));
        return 0;
    case ["flood", var seconds]:
        Flood(int.Parse(seconds));
        return 0;
    case ["keys", var folder]:
        new LoginKeys().Write(Path.Combine(folder, "privateKey.xml"), Path.Combine(folder, "publicKey.json"));
        return 0;
    case ["serve"]:
        Serve();
        return 0;
    case ["play", var port, var delay, var loss]:
        Play(int.Parse(port), int.Parse(delay), float.Parse(loss));
        return 0;
    default:
        Console.Error.WriteLine(
            "usage: tools/network fuzz COUNT | flood SECONDS | keys FOLDER | names | serve | play PORT DELAY_MS LOSS_PERCENT"
        );
        return 2;
}

static void Fuzz(int count)
{
    using var fuzzer = new Fuzzer(seed: Environment.TickCount);
    var time = Stopwatch.StartNew();
    fuzzer.Send(count);
    Console.WriteLine(
        $"{count:N0} malformed messages in {time.Elapsed.TotalSeconds:F1} s ended {fuzzer.Dropped:N0} connections, all of them the senders'"
    );
}

// Prints a row for every five seconds, so that growth of memory or log shows. The first row is without an attack.
static void Flood(int seconds)
{
    const int secondsPerRow = 5;
    using var fuzzer = new UdpFuzzer(seed: Environment.TickCount);
    Console.WriteLine("seconds   messages   drops   round trip in frames (median, 99 %, worst)   slowest login   heap MB   log KB");
    UdpAttackers? attackers = null;
    for (var elapsed = 0; elapsed <= seconds; elapsed += secondsPerRow)
    {
        fuzzer.Run(secondsPerRow);
        var frames = fuzzer.RoundTripFrames;
        frames.Sort();
        var roundTrips = $"{frames[frames.Count / 2]}, {frames[frames.Count * 99 / 100]}, {frames[^1]}";
        var heapMegabytes = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
        Console.WriteLine(
            $"{elapsed, 7} {attackers?.MessagesQueued, 10} {attackers?.Drops, 7} {roundTrips, 44} "
                + $"{fuzzer.LoginSeconds.Max(), 13:F2} s {heapMegabytes, 9:F1} {fuzzer.LogCharacters / 1e3, 8:F1}"
        );
        frames.Clear();
        fuzzer.LoginSeconds.Clear();
        attackers ??= fuzzer.StartAttack();
    }
}

// Serves any client until standard input ends.
static void Serve()
{
    using var world = MakeWorld();
    var server = world.AddServer(() => [new Bag(isServer: true), new PeerServer()], port: 0);
    server.OnServerStarted += () =>
        Console.WriteLine($"port {((UdpTransport)world.Get<NetworkTransport>().Wire).GetPort(server.SocketId)}");
    MainLoop.Run(world);
}

// Plays over a simulated bad network, then prints the number of other players whenever it changes.
static void Play(int port, int delay, float loss)
{
    using var world = MakeWorld();
    var client = world.AddClient(() => [new Bag(isServer: false), new PeerClient()], ToolClient.SimulateBadNetwork(delay, loss));
    client.OnPlayerCreated += player => player.Object.Get<PeerClient>()!.Run(player.Object.Get<PeerClient>()!.Play());
    using var _ = world.Enter();
    client.ConnectOrExit(port);
    MainLoop.Run(world);
}

static World MakeWorld()
{
    var world = new World(new Clock(runsByItself: true));
    world.Log.Written += (_, text, _) => Console.Error.WriteLine(text);
    world.Application.IsDevelopmentBuild = true;
    using (world.Enter())
        if (Environment.GetEnvironmentVariable("LOUD") is not null)
            Logging.OverrideLoggingLevel = LogType.Log;
    world.QuitAtEndOfInput();
    return world;
}
