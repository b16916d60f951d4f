/*
 * Drives simulated clients in this process against servers, a broker and a backend that run as
 * processes of their own and can be stopped and started again. Run takes the stages in a fixed
 * order, and each relies on the state that the one before it leaves. Waiting for the cluster
 * mostly means calling StepClients over and over, because the clients get their frames only there.
 * Findings gather in a list that Conclude throws as one message, whereas a condition that is not
 * met in time throws at once.
 */
using System.Diagnostics;

/// <summary>
/// Random players play over UDP on three real servers, while each kind of process is killed and restarted in turn. Afterwards
/// everyone must finish another match and hold every payment once, and nothing may be left behind. A failure is an
/// <see cref="InvalidDataException"/>.
/// </summary>
internal sealed class FaultRun : IDisposable
{
    private const int ServerCount = 3;
    private const double FrameSeconds = 0.05;
    private const double DownSeconds = 3;

    /// <summary>Longer than the time-outs of a lobby and a match together.</summary>
    private static readonly TimeSpan MaxWait = TimeSpan.FromMinutes(5);

    private static readonly TimeSpan MaxLobbyWait = TimeSpan.FromSeconds(30);

    private readonly LocalCluster cluster;
    private readonly TestCluster clients = new() { UsesSockets = true };
    private readonly List<Player> players = [];
    private readonly List<WatchedServer> servers = [];
    /// <summary>
    /// Sorted, so that Conclude prints the figures by name, whatever order they were first counted
    /// in.
    /// </summary>
    private readonly SortedDictionary<string, int> counts = [];
    private readonly List<string> faults = [];
    private readonly Stopwatch elapsed = Stopwatch.StartNew();
    private double lastFrameTime;

    private FaultRun(string folder) =>
        cluster = new LocalCluster(folder, FreePorts.Find(Backend.PortCount)) { StallErrorSeconds = Installation.StallErrorSeconds };

    /// <summary>
    /// RemoteHosts has one entry for each player whose match runs on another server than their
    /// session, so lengths of 4, 0 and 3 make 7 relayed players.
    /// </summary>
    private int RelayedPlayerCount => servers.Sum(static server => server.Status.RemoteHosts.Length);

    /// <param name="playSeconds">The time before each fault.</param>
    public static void Run(string folder, int playerCount, int playSeconds)
    {
        using var run = new FaultRun(folder);
        run.Start(playerCount);
        run.CauseFaults(playSeconds);
        run.PlayLastMatches();
        run.CheckProfiles();
        run.CheckLeftovers();
        run.Conclude();
    }

    /// <summary>Returns whether a log line reports an exception that no failure of another process explains.</summary>
    public static bool IsProgrammingError(string line) =>
        line.Contains(nameof(NullReferenceException))
        || line.Contains(nameof(InvalidOperationException))
        || line.Contains(nameof(KeyNotFoundException))
        || line.Contains("OutOfRangeException");

    public void Dispose()
    {
        clients.Dispose();
        cluster.Dispose();
    }

    private void Start(int playerCount)
    {
        // The game servers are this same tool, started with the argument that makes it run
        // FaultServer. That gives the players a payment history and the output its status lines.
        cluster.Start(ServerCount, [ChildProcess.FindProgram("ClusterTool", "ClusterTool"), FaultServer.Command]);
        servers.AddRange(cluster.Servers.Select(static process => new WatchedServer(process)));
        for (var i = 0; i < playerCount; i++)
            players.Add(new Player(clients.StartRemoteClient(udpPort: 0, ConfigureClient), name => Count(name, amount: 1)));
        // The first frame is measured from here. Otherwise the time that it took to start the
        // cluster and the clients would count towards it.
        lastFrameTime = elapsed.Elapsed.TotalSeconds;
        Report($"{playerCount} players start on {ServerCount} servers");
    }

    private void ConfigureClient(World world)
    {
        HeadlessBoards.Install(world);
        // The counterpart of the server's PaymentHistory, with the same sync id. CheckProfiles
        // reads the stored payments from it.
        world.Get<PlayerEntity>().CreateExtraComponents = static () => [new PaymentHistoryClient()];
        // The cluster's folder goes to the front of the list, and must be there before the
        // configuration is read in the next line.
        world.Application.ConfigFolders.Insert(0, cluster.PlayerFolder);
        ClientSystemConfig.Instance.ReadFromFiles();
    }

    private void CauseFaults(int playSeconds)
    {
        PlayUntilRelayed(playSeconds);
        // This server hosts the most players from elsewhere. The next fault takes the reverse, the
        // server with the most players in matches elsewhere, so that both ends of a relayed match
        // are hit.
        var host = servers.MaxBy(CountGuests)!;
        Report($"Killing {host.Process.Name}, the host of {CountGuests(host)} players from other servers");
        Restart(host.Kill, host.Process.Start);

        PlayUntilRelayed(playSeconds);
        var home = servers.MaxBy(static server => server.Status.RemoteHosts.Length)!;
        Report($"Killing {home.Process.Name}, the home of {home.Status.RemoteHosts.Length} players in matches elsewhere");
        Restart(home.Kill, home.Process.Start);

        PlayUntilRelayed(playSeconds);
        Report($"Killing the broker, which relays {RelayedPlayerCount} players");
        // Both steps run on another thread while the clients go on getting frames. The other
        // restarts call theirs directly.
        Restart(() => PlayDuring(cluster.Broker.Kill), () => PlayDuring(cluster.Broker.Start));

        PlayUntilRelayed(playSeconds);
        Report("Killing the backend");
        Restart(cluster.Backend.Kill, cluster.Backend.Start);

        PlayUntilRelayed(playSeconds);
        var leaving = servers.MaxBy(CountGuests)!;
        Report($"Shutting down {leaving.Process.Name}, which has {leaving.Status.Sessions} players and {leaving.Status.Matches} matches");
        leaving.Process.RequestStop();
        // The clients must keep playing while the server winds down, so the exit is awaited frame
        // by frame. WaitForExit then only fetches the exit code, and a bad one is noted without
        // ending the run.
        PlayUntil(() => !leaving.Process.IsRunning, () => $"{leaving.Process.Name} does not shut down");
        if (leaving.Process.WaitForExit() != 0)
            faults.Add($"{leaving.Process.Name} did not shut down in order");
        leaving.Process.Start();
    }

    /// <summary>
    /// Counts over all servers the players whose match is on this one. If two servers report the
    /// remote hosts [7, 7, 9] and [7], the server with instance id 7 has 3 guests.
    /// </summary>
    private int CountGuests(WatchedServer host) => servers.Sum(home => home.Status.RemoteHosts.Count(id => id == host.Status.InstanceId));

    private void Restart(Action kill, Action start)
    {
        kill();
        // The clients play on between the two steps, so that they really meet the outage and have
        // to recover from it.
        Play(DownSeconds);
        start();
    }

    private void PlayLastMatches()
    {
        Report("The players wind up");
        players.ForEach(static player => player.Random.ShouldStop = true);
        // Both kinds of player drive the same client, so the random one must have stopped before
        // the reliable one is added, or their logins and searches would mix.
        PlayUntilAll(static player => player.Random.HasStopped, static player => $"is stuck: {player.Random.Activity}");

        Report("Everyone is logged in, and plays another match");
        players.ForEach(static player => player.Add(player.Reliable));
        PlayUntilAll(
            static player => player.Reliable.FinishedLobbyId is not null,
            static player => $"cannot finish another match, and waits for the {player.Reliable.Step}"
        );
    }

    /// <summary>Everyone logs in once more, so that what is checked comes from the store.</summary>
    private void CheckProfiles()
    {
        Report("Checking the profiles");
        LogEveryoneOut();
        PlayUntilAll(static player => player.KeepLoggedIn(), static _ => "cannot log in");
        foreach (var player in players)
        {
            var stored = player.Client.Half<PaymentHistoryClient>().LobbyIds;
            var puid = player.Client.Puid;
            // What should be stored: the payments that the servers reported, and the last match,
            // whose lobby the client itself knows.
            var paid = servers.SelectMany(server => server.GetPaidMatches(puid)).Append(player.Reliable.FinishedLobbyId!);
            // With a, b and c paid and a, c and c stored, b is reported as lost here and c as paid
            // twice below.
            faults.AddRange(paid.Except(stored).Select(match => $"{puid} has lost the payment for {match}"));
            faults.AddRange(
                stored
                    .CountBy(static match => match)
                    .Where(static match => match.Value > 1)
                    .Select(match => $"{puid} was paid twice for {match.Key}")
            );
            if (player.Puids.Count != 1)
                faults.Add($"One device has had the profiles {string.Join(", ", player.Puids)}");

            // These payments are only counted here: one that was lost raises a figure, but adds no
            // fault.
            var excused = servers.SelectMany(static server => server.ExcusedPayments).Where(payment => payment.Puid == puid).ToList();
            Count("payments", stored.Length);
            Count("payments just before a kill", excused.Count);
            Count("payments just before a kill that were lost", excused.Count(payment => !stored.Contains(payment.LobbyId)));
        }
    }

    private void CheckLeftovers()
    {
        Report("Looking for what is left behind");
        // The servers list lobbies only while they have no session, so CountLobbies depends on
        // this logout.
        LogEveryoneOut();
        PlayUntil(() => servers.TrueForAll(static server => server.Status.Matches == 0), static () => "Matches are left");
        PlayUntil(() => CountLocks() == 0, () => $"{CountLocks()} locks are left");
        CountLobbies();

        // Exclusive queues end with their servers, so this must be asked while those run.
        PlayUntil(() => FindMatchQueues().Length == 0, () => $"Queues are left: {string.Join(", ", FindMatchQueues())}");
        // Stopping comes last, because the statuses, lobbies and queues checked above are reported
        // by running processes.
        faults.AddRange(cluster.Stop().Select(static name => $"{name} did not shut down in order"));
    }

    /// <summary>Only reported: a lobby that is left costs the backend some memory, and no player anything.</summary>
    private void CountLobbies()
    {
        var reporter = servers[0];
        // Forgets the earlier list, so that the wait below ends only with one written after the
        // logout. One server is enough, since each lists the lobbies of the whole cluster.
        reporter.Lobbies = null;
        var deadline = elapsed.Elapsed + MaxLobbyWait;
        // An empty list ends the wait at once. Lobbies that remain are accepted after MaxLobbyWait
        // and counted, so only a list that never comes is a failure.
        PlayUntil(
            () => reporter.Lobbies is { } lobbies && (lobbies.Count == 0 || elapsed.Elapsed > deadline),
            static () => "The lobbies cannot be listed"
        );
        Count("lobbies left since the backend's restart", reporter.Lobbies!.Count);
    }

    private void LogEveryoneOut()
    {
        players.ForEach(static player =>
            player.Client.Do(static () => Client.Instance.NetworkClient!.Disconnect(DisconnectReason.CLIENT_LOGOUT))
        );
        // The disconnects above are only requests from the clients' side. The logout is complete
        // when the servers themselves report no sessions.
        PlayUntil(() => servers.TrueForAll(static server => server.Status.Sessions == 0), static () => "Sessions are left");
    }

    /// <summary>Leaves out the one queue that each server has for as long as it runs.</summary>
    private string[] FindMatchQueues() => Array.FindAll(cluster.Broker.ListQueues(), static name => !name.StartsWith("mt."));

    private int CountLocks()
    {
        // The lock store is found through the current world's folder, so a temporary world is
        // entered that points to the backend's. Leaving it comes before its disposal, as the
        // declarations are undone in reverse.
        using var world = new World();
        using var current = world.Enter();
        world.Application.PersistentFolder = cluster.BackendFolder;
        return BackendLocks.CountStored();
    }

    private void Conclude()
    {
        // Printed before anything is thrown, so that a failed run shows its figures too.
        foreach (var (name, count) in counts)
            Console.WriteLine($"{name}: {count}");
        faults.AddRange(servers.SelectMany(static server => server.Errors));
        // Clients are bound to log lost connections while processes are killed, so only errors
        // that point to a mistake in the program count.
        faults.AddRange(clients.Errors.Where(IsProgrammingError).Select(static error => $"A client: {error}"));
        if (faults.Count > 0)
            throw new InvalidDataException(string.Join('\n', faults.Distinct().Take(30)));
        Report("No profile was lost, no match paid twice, and no lock or queue is left");
    }

    /// <summary>
    /// Without a match across servers a fault would show little. That there is one also shows that the last fault is over.
    /// </summary>
    private void PlayUntilRelayed(double minSeconds)
    {
        Play(minSeconds);
        // The division is between integers and the comparison strict: 200 players need at least 11
        // in relayed matches, and 19 players need 1.
        PlayUntil(() => RelayedPlayerCount > players.Count / 20, static () => "Hardly a match is played across servers");
    }

    private void Play(double seconds)
    {
        var end = elapsed.Elapsed.TotalSeconds + seconds;
        while (elapsed.Elapsed.TotalSeconds < end)
            StepClients();
    }

    /// <summary>Runs slow work on another thread, because clients that get no frames lose their connections.</summary>
    private void PlayDuring(Action work)
    {
        var task = Task.Run(work);
        while (!task.IsCompleted)
            StepClients();
        // The task is complete by now, so this does not block. It rethrows an exception of the
        // work as it was, without an AggregateException around it.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// The failure text is built only when time runs out, with a line for each player who is not
    /// done. The PUID is blank for one who never logged in.
    /// </summary>
    private void PlayUntilAll(Predicate<Player> isDone, Func<Player, string> describe) =>
        PlayUntil(
            () => players.Count(player => !isDone(player)) == 0,
            () =>
                string.Join(
                    '\n',
                    players.Where(player => !isDone(player)).Select(player => $"{player.Puids.FirstOrDefault()} {describe(player)}")
                )
        );

    private void PlayUntil(Func<bool> condition, Func<string> describeFailure)
    {
        var deadline = elapsed.Elapsed + MaxWait;
        // The condition is checked before the first frame, so one that already holds costs no
        // time.
        while (!condition())
        {
            if (elapsed.Elapsed > deadline)
                throw new InvalidDataException(string.Join('\n', [describeFailure(), .. clients.Errors.Distinct().TakeLast(10)]));
            StepClients();
        }
    }

    private void StepClients()
    {
        // As in the main loop, a long pause must not count in full: time-outs would fire before the waiting messages are read.
        const double LongestFrameSeconds = 1;
        // Sleeps for what is left of the frame: if the last one began at 10.00 s and it is now
        // 10.03 s, that is 0.02 s.
        MainLoop.Sleep(lastFrameTime + FrameSeconds - elapsed.Elapsed.TotalSeconds);
        var now = elapsed.Elapsed.TotalSeconds;
        // After a pause of 2.5 s the clients are told of 1 s. The rest is dropped and not caught
        // up later, because lastFrameTime moves to the present.
        clients.Step(seconds: Math.Min(now - lastFrameTime, LongestFrameSeconds));
        lastFrameTime = now;
        lock (clients.LogLines)
            clients.LogLines.Clear();
    }

    /// <summary>
    /// An amount of 0 still makes an entry, so the figure is printed as 0 and not left out.
    /// </summary>
    private void Count(string name, int amount) => counts[name] = counts.GetValueOrDefault(name) + amount;

    private void Report(string text) => Console.WriteLine($"{elapsed.Elapsed.TotalSeconds, 4:0} s: {text}");

    private sealed class Player
    {
        /// <summary>
        /// KeepLoggedIn is asked in every frame, and this keeps it from starting a second login
        /// while one is under way.
        /// </summary>
        private bool isLoggingIn;

        public Player(TestGameClient client, Action<string> count)
        {
            Client = client;
            Random = new RandomPlayer(count)
            {
                MaxRestSeconds = 3,
                MaxOfflineSeconds = 4,
                MaxSearchSeconds = 20,
                MaxImpatientMatchSeconds = 15,
                MaxMatchSeconds = 30,
            };
            // Subscribed before the random player is added, so that the first login is recorded as
            // well. CheckProfiles expects exactly one PUID after all logins.
            client.Client.OnLoggedIn += user => Puids.Add(user.Puid!);
            Add(Random);
        }

        public TestGameClient Client { get; }

        public RandomPlayer Random { get; }

        public ReliablePlayer Reliable { get; } = new();

        /// <summary>The profiles that the device's logins have led to.</summary>
        public HashSet<string> Puids { get; } = [];

        public void Add(Component component) => Client.Do(() => Client.World.Add(new SceneObject { Components = [component] }));

        /// <summary>Returns whether the player is online, and otherwise sees to it that a login is under way.</summary>
        public bool KeepLoggedIn()
        {
            // The global qualifier is needed because the property Client hides the type of that
            // name here.
            if (Client.Get(static () => global::Client.User is { IsOnline: true }))
                return true;
            if (!isLoggingIn)
            {
                isLoggingIn = true;
                // The flag is cleared whatever the result code is, so a failed login is tried
                // again at the next call.
                Client.Do(() => Client.Client.Login(null, (LoginResultCode _) => isLoggingIn = false));
            }
            return false;
        }
    }
}
