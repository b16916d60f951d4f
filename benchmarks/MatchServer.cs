using System.Diagnostics;

/// <summary>A game server for <see cref="MatchBenchmark"/>, with the limits that are shipped in the content folder.</summary>
internal sealed class MatchServer : IDisposable
{
    private const int MaxPrintedErrors = 10;

    public const double FrameSeconds = 1 / 60.0;

    private readonly World world = new(new Clock(runsByItself: true));
    private readonly World.Scope scope;
    private readonly Dictionary<int, NetworkConnection> connectionsByPlayer = [];
    private readonly Board[] boards;

    public MatchServer(int maxMatches)
    {
        scope = world.Enter();
        boards = new Board[maxMatches];
        Crowd = new Crowd(() => world.Clock.RealTime, 2 * maxMatches)
        {
            Act = player => ChooseAction(boards[player / 2].players[player % 2]),
        };
        world.Log.Written += (type, text, _) =>
        {
            // Thousands of players who connect in one frame cause an error that says nothing about matches.
            if (Matches == 0 || type is LogType.Log or LogType.Warning)
                return;
            if (Errors++ < MaxPrintedErrors)
                Console.WriteLine($"with {Matches} matches and {Players} players: {text}");
        };
    }

    public Crowd Crowd { get; }

    public int Matches { get; private set; }

    public int Players => connectionsByPlayer.Count;

    public int DroppedPlayers { get; private set; }

    public int Errors { get; private set; }

    public double Now => world.Clock.RealTime;

    public int TurnsPlayed => boards.Take(Matches).Sum(static board => board.players.Sum(static player => player.state.TurnsPlayed));

    /// <summary>Starts the server on any free port and returns its host id.</summary>
    /// <param name="getPlayer">Returns the number that the crowd uses for a connection.</param>
    public int Listen(ITransport transport, Func<NetworkConnection, int> getPlayer)
    {
        world.Get<NetworkTransport>().Wire = transport;
        var config = ServerNetworkConfig.Instance;
        var shared = SharedNetworkConfig.Instance;
        while (!config.IsInitialised || !shared.IsInitialised)
            Step();
        config.listenAddress = "127.0.0.1";
        config.listenPort = 0;
        config.privateKeyName = null;
        world.Set(new ClientNetworkConfig { IsInitialised = true });

        var server = new NetworkServer
        {
            userPrefab = new Template(
                "Player",
                static () => new("Player") { Components = [new NetworkEntity { networkTypeId = "Player" }, new NetworkVisibleToOne()] }
            ),
            defaultRebuildObserverFrequency = 1,
        };
        server.OnClientConnected += connection => connectionsByPlayer[getPlayer(connection)] = connection;
        server.OnClientDisconnected += _ => DroppedPlayers++;
        world.Add(new SceneObject("Server") { Components = [server] });
        Step();
        return server.SocketId;
    }

    /// <summary>Starts a match between the next two players.</summary>
    public void StartMatch()
    {
        var cards = CardsAsset.Instance;
        var host = new BoardServer();
        world.Add(new SceneObject("Board") { Components = [host] });
        host.Board.EventLog.Writer = static (_, _) => { };
        for (var seat = 0; seat < 2; seat++)
        {
            var controller = connectionsByPlayer[2 * Matches + seat].networkEntity!.AddNetworkBehaviour<ServerController>();
            controller.ID = seat;
            controller.Name = $"Player {seat}";
            controller.Deck = cards[(Matches + seat) % cards.Count];
            host.Board.Controllers.Add(controller);
        }
        boards[Matches++] = host.Board;
        host.StartGame(MatchmakingType.Ranked, 0, null, 0);
    }

    /// <summary>Runs one frame, waits for the next, and returns the seconds that the work took.</summary>
    public double Step()
    {
        var begin = Stopwatch.GetTimestamp();
        world.Step(FrameSeconds);
        var seconds = Stopwatch.GetElapsedTime(begin).TotalSeconds;
        MainLoop.Sleep(FrameSeconds - seconds);
        return seconds;
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    private static RequestActionResponse ChooseAction(Player player)
    {
        foreach (var card in player.state.m_Hand)
            if (card.IsPlayable)
                return new RequestActionResponse(Player.ActionType.Play, card.ID);
        return new RequestActionResponse(Player.ActionType.Draw, 0);
    }
}
