using CardData;

/// <summary>Runs a crowd of <see cref="RandomPlayer"/>s on its servers, and then checks the payments and looks for leftovers.</summary>
public sealed class LobbySoak : IDisposable
{
    /// <summary>A resting client gets one long frame in place of this many, which makes a simulated day several times faster.</summary>
    private const int FramesPerRestingFrame = 30;

    /// <summary>Long enough for the last match to be played out.</summary>
    private static readonly TimeSpan MaxStopTime = TimeSpan.FromHours(3);

    /// <summary>Longer than any time-out of a lobby or a match.</summary>
    private static readonly TimeSpan CleanUpTime = TimeSpan.FromMinutes(6);

    /// <summary>Honest clients cause these when a match closes, or a lobby changes, just before their call arrives.</summary>
    private static readonly string[] ExpectedErrors =
    [
        "Tried to join a match with missing cached lobby",
        "Tried to join match when we are not in the lobby",
        "User tried to join match but match was not found",
        "Match was ready to start with",
    ];

    private readonly TestCluster cluster = new();
    private readonly PaymentLedger ledger = new();
    private readonly List<TestGameClient> clients = [];
    private readonly List<RandomPlayer> players = [];
    private readonly MemoryBroker broker = new();
    private readonly List<TestServer> servers = [];
    private readonly double frameSeconds;

    /// <param name="serverCount">More than one needs the backend. The servers then relay their matches.</param>
    public LobbySoak(int playerCount, bool usesBackend, int serverCount = 1)
    {
        // A call to the backend takes several frames, and the frames must leave room for its heartbeats.
        frameSeconds = usesBackend ? 0.25 : 1;
        if (usesBackend)
            cluster.StartBackend();
        Action<World> configure = ledger.Install;
        if (serverCount > 1)
            configure += broker.Install;
        for (var i = 0; i < serverCount; i++)
            servers.Add(cluster.StartServer(configure));
        for (var i = 0; i < playerCount; i++)
            clients.Add(cluster.StartHeadlessPlayer(servers[i % serverCount], name: "Player"));
    }

    /// <summary>How often each thing has happened.</summary>
    public SortedDictionary<string, int> Counts { get; } = [];

    /// <summary>Whether an honest client can cause this error by bad timing.</summary>
    public static bool IsExpected(string error) => ExpectedErrors.Any(error.Contains);

    /// <summary>Returns the faults that were found.</summary>
    public List<string> Run(TimeSpan duration)
    {
        var idleThreadCount = CountThreads();
        var maxRestSeconds = (float)duration.TotalSeconds / 20;
        players.AddRange(clients.Select(client => AddPlayer(client, maxRestSeconds)));
        Advance(duration, static () => false);
        players.ForEach(static player => player.ShouldStop = true);
        Advance(MaxStopTime, () => players.TrueForAll(static player => player.HasStopped));
        Advance(CleanUpTime, static () => false);

        Counts["matches"] = ledger.MatchCount;
        Counts["payments"] = ledger.PaymentCount;
        List<string> errors = [.. cluster.Errors.Where(static error => !IsExpected(error)), .. ledger.FindErrors()];
        AddLeftovers("players", players.Count(static player => !player.HasStopped));
        AddLeftovers("matches", servers.Sum(static server => server.Matches.Count));
        AddLeftovers("lobbies", servers[0].StoredLobbies.Count);
        AddLeftovers(
            "cached lobbies",
            servers.Sum(static server => (server.Services.MatchmakingService as NetworkMatchmakingService)?.CachedLobbyCount ?? 0)
        );
        AddLeftovers("queues", broker.Queues.Count(static queue => !queue.RoutingKey.StartsWith("mt.", StringComparison.Ordinal)));
        AddLeftovers("threads", CountThreads() - idleThreadCount);
        errors.AddRange(clients.Where(static client => client.Client.IsLoggedIn).SelectMany(FindErrors));
        return errors;

        void AddLeftovers(string what, int count)
        {
            if (count != 0)
                errors.Add($"{count} {what} are left");
        }
    }

    public void Dispose() => cluster.Dispose();

    private int CountThreads() => servers.Sum(static server => server.World.ThreadCount);

    private RandomPlayer AddPlayer(TestGameClient client, float maxRestSeconds)
    {
        var player = new RandomPlayer(name => Counts[name] = Counts.GetValueOrDefault(name) + 1) { MaxRestSeconds = maxRestSeconds };
        client.Do(() => client.World.Add(new SceneObject(nameof(RandomPlayer)) { Components = [player] }));
        return player;
    }

    private IEnumerable<string> FindErrors(TestGameClient client)
    {
        var match = client.ServerHalf<ActiveMatchPlayerServer>();
        var isFree = Enum.GetValues<LobbyType>().All(client.ServerHalf<LobbyManagerServer>().CanFormOrJoinLobby);
        if (!isFree || match.state != ActiveMatchPlayerServer.ActiveMatchPlayerState.None || match.RejoinLobbyId is not null)
            yield return $"{match.ProfileId} is stuck";

        // The profile has been saved and loaded many times since the first payment.
        var xp = Enum.GetValues<Order>().Sum(client.ServerHalf<OnlineUserServer>().GetOrderXpFull);
        if (xp != ledger.GetPaidXP(match.ProfileId))
            yield return $"{match.ProfileId} has {xp} XP but was paid {ledger.GetPaidXP(match.ProfileId)}";

        var results = client.ServerHalf<MatchmakingProfileServer>().RankedMatchmakingData.RankedGameCount;
        var (matches, filledLobbies) = ledger.GetRankedResultRange(match.ProfileId);
        if (results < matches || results > filledLobbies)
            yield return $"{match.ProfileId} has {results} ranked results from {matches} matches in {filledLobbies} filled lobbies";
    }

    private void Advance(TimeSpan duration, Func<bool> isDone)
    {
        var end = cluster.UtcNow + duration;
        for (var frame = 0; cluster.UtcNow < end && !isDone(); frame++)
        {
            foreach (var (client, player) in clients.Zip(players))
            {
                client.IsFrozen = player.IsResting;
                if (client.IsFrozen && frame % FramesPerRestingFrame == 0)
                    client.World.Step(frameSeconds * FramesPerRestingFrame);
            }
            cluster.Step(seconds: frameSeconds);
            lock (cluster.LogLines)
                cluster.LogLines.Clear();
            broker.Published.Clear();
        }
    }
}
