using System.Globalization;
using System.Security.Cryptography;
using System.Text;

const int FramesPerSecond = 500;

switch (args)
{
    case ["serve", var number, var health]:
        Serve(Number(number), Number(health));
        return 0;
    case ["play", var port, var seat, var delay, var loss, .. var thought] when thought.Length < 2:
        Play(
            Number(port),
            Number(seat),
            Number(delay),
            float.Parse(loss, CultureInfo.InvariantCulture),
            thought is [var time] ? Number(time) : 0
        );
        return 0;
    case ["soak", var players, var minutes, .. var services] when services is [] or ["backend"]:
        return Soak(Number(players), Number(minutes), usesBackend: services.Length > 0, serverCount: 1);
    case ["soak", var players, var minutes, "backend", var servers]:
        return Soak(Number(players), Number(minutes), usesBackend: true, Number(servers));
    default:
        Console.Error.WriteLine(
            """
            usage: tools/match serve NUMBER HEALTH
                       hosts one match; NUMBER seeds its decks and shuffles
                   tools/match play PORT SEAT DELAY_MS LOSS_PERCENT [THINK_MS]
                       joins it as a bot, with simulated delay and packet loss; a line of input changes THINK_MS
                   tools/match soak PLAYERS MINUTES [backend [SERVERS]]
                       random players search, play, forfeit and drop out for MINUTES of simulated time
            """
        );
        return 2;
}

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

static int Soak(int players, int minutes, bool usesBackend, int serverCount)
{
    using var soak = new LobbySoak(players, usesBackend, serverCount);
    var errors = soak.Run(TimeSpan.FromMinutes(minutes));
    foreach (var (name, count) in soak.Counts)
        Console.WriteLine($"{name}: {count}");
    errors.Distinct().Take(20).ToList().ForEach(Console.Error.WriteLine);
    Console.WriteLine($"faults: {errors.Count}");
    return errors.Count == 0 ? 0 : 1;
}

// Serves a match, which begins when both seats are taken. Later connections rejoin.
static void Serve(int number, int health)
{
    using var world = MakeWorld();
    using var current = world.Enter();
    var players = new SortedDictionary<int, NetworkEntity>();
    MatchTable? table = null;
    var server = world.AddServer(() => [new GuestServer(Sit)], port: 0);
    server.OnServerStarted += () =>
        Console.WriteLine($"port {((UdpTransport)world.Get<NetworkTransport>().Wire).GetPort(server.SocketId)}");

    table = new MatchTable(server, new RandomEntry(number));
    table.HasLeft += static seat => Console.WriteLine($"left {seat}");
    using var logHash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
    var board = table.Board;
    board.EventLog.Writer = (_, line) => logHash.AppendData(Encoding.UTF8.GetBytes(line));
    board.onGameEnded += () =>
    {
        Console.WriteLine(
            $"ended: {board.players[board.Results!.First().PlayerID]} wins after {board.players.Sum(static player => player.state.TurnsPlayed)} turns, {Convert.ToHexString(logHash.GetCurrentHash())[..8]}"
        );
    };
    MainLoop.Run(world);

    void Sit(NetworkEntity player, int seat)
    {
        Console.WriteLine($"sits {seat}");
        if (players.Count == 2)
        {
            table!.Rejoin(player, seat);
            return;
        }
        players[seat] = player;
        if (players.Count < 2)
            return;
        DeckAsset[] decks =
        [
            .. new[] { "Mountain", "Storm" }.Select(static name =>
                CardsAsset.Instance.TryGetValue(name, out var deck) ? deck : throw new InvalidDataException($"There is no deck {name}")
            ),
        ];
        table!.Board.initialState =
        [
            .. decks.Select(deck => new PlayerStateAsset
            {
                hero = deck.hero,
                health = health,
                deck = [.. deck.cards],
                shuffleAndDeal = true,
            }),
        ];
        table.Start([.. players.Values], decks, MatchmakingType.Ranked);
    }
}

static void Play(int port, int seat, int delay, float loss, int thinkingTime)
{
    using var world = MakeWorld(onInput: line => thinkingTime = Number(line));
    using var current = world.Enter();
    world.UseRecordingBoards(() => new QuickBoard(() => thinkingTime / 1000f));
    BoardClient.onGameEnded = static () => Console.WriteLine("ended");
    var client = world.AddClient(static () => [new GuestClient()], ToolClient.SimulateBadNetwork(delay, loss));
    client.OnPlayerCreated += player => player.Object.Get<GuestClient>()!.Sit(seat);
    client.ConnectOrExit(port);
    MainLoop.Run(world);
}

static World MakeWorld(Action<string>? onInput = null)
{
    var world = new World(new Clock(runsByItself: true) { TargetRate = FramesPerSecond });
    world.Log.Written += static (type, text, _) =>
    {
        if (type is not (LogType.Log or LogType.Warning))
            Console.Error.WriteLine(text);
    };
    world.Application.IsDevelopmentBuild = true;
    world.QuitAtEndOfInput(onInput);
    return world;
}
