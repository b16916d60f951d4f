/*
 * Each round runs StartAndCheck, Play and Kill on a new server process, while the same clients
 * stay for the whole test. Two numbers per player carry the proof from one round to the next:
 * Saved is the lowest count the next login may show and Highest the greatest. AddOne raises
 * Highest, Kill takes Saved from the lines the server printed, and StartAndCheck compares the
 * loaded count with both and then sets both to it. Once the kill rounds are over, FillDisk does
 * the same with a server that can no longer write.
 */
using System.Diagnostics;

/// <summary>
/// Real clients count up over UDP while their server is killed. After each restart every profile must load, and hold a
/// count that the player really had and that is not below the last confirmed save. A failure is an <see cref="InvalidDataException"/>.
/// </summary>
internal sealed class CrashTest : IDisposable
{
    /// <summary>
    /// Also the number of sessions at which FillDisk has the server stop writing, so the disk fills
    /// only once everyone is logged in.
    /// </summary>
    private const int PlayerCount = 8;
    private const double MaxPlaySeconds = 1.2;
    /// <summary>
    /// Rolled per frame for each online player except the first.
    /// </summary>
    private const double LogoutChance = 0.003;
    private static readonly TimeSpan MaxWait = TimeSpan.FromSeconds(60);

    private readonly Installation installation = new();
    private readonly TestCluster cluster = new() { UsesSockets = true };
    private readonly SecretWatch secrets = new();
    private readonly List<Player> players = [];
    /// <summary>
    /// The seed fixes the sequence of draws, but not the run: how many are drawn depends on how
    /// many frames fit into the measured time.
    /// </summary>
    private readonly Random random;
    private int confirmedSaves;

    public CrashTest(int seed)
    {
        random = new Random(seed);
        installation.AddConfigFolder(TestKeys.Folder);
        for (var i = 0; i < PlayerCount; i++)
        {
            var client = cluster.StartRemoteClient(installation.GamePort, Ledger.AddToClient);
            var login = client.CreateLoginMessage();
            // Kill searches the server's output for every key added here.
            secrets.Add(login.DeviceKey);
            players.Add(new Player(client, login, secrets));
        }
    }

    public void Run(int kills)
    {
        for (var round = 1; round <= kills; round++)
        {
            using var server = StartAndCheck();
            // Anything from a single frame to just under 1.2 seconds.
            Play(seconds: random.NextDouble() * MaxPlaySeconds, mayLogOut: true);

            // Saves take a small share of the time, so every other kill aims at the middle of a burst of them.
            if (round % 2 == 0)
                PlayUntilNextSave(server);
            Kill(server);
            if (round % 20 == 0)
                Console.WriteLine($"{round} kills so far");
        }

        FillDisk();
        // FillDisk has set Highest to Saved, so this login accepts exactly the saved count and
        // nothing else.
        using (var server = StartAndCheck())
            Kill(server);
        Console.WriteLine($"kills: {kills}");
        Console.WriteLine($"confirmed_saves: {confirmedSaves}");
        Console.WriteLine($"changes_kept: {players.Sum(static player => player.Saved)}");
    }

    public void Dispose()
    {
        cluster.Dispose();
        installation.Dispose();
    }

    /// <summary>
    /// Program turns this exception into a failure message and exit code 1.
    /// </summary>
    private static void Require(bool condition, string failure)
    {
        if (!condition)
            throw new InvalidDataException(failure);
    }

    private static int CountSaves(ChildProcess server) => server.Lines.Count(static line => line.StartsWith(CrashServer.Saved));

    private void FillDisk()
    {
        using var server = StartAndCheck(fillsDiskAt: PlayerCount);
        server.WaitFor(CrashServer.DiskIsFull);
        var waited = Stopwatch.StartNew();
        // Counts failures of all players together, so eight from one player would also do. Playing
        // on gives the server more changes to save.
        while (server.Lines.Count(static line => line.Contains("Success: False")) < PlayerCount)
        {
            Require(waited.Elapsed < MaxWait, "With a full disk, no save was reported as failed");
            Play(seconds: 0.1, mayLogOut: false);
        }

        // The output is judged only after the process has ended, so a late report of a save is
        // seen too.
        Kill(server);

        // A player who logged in early may have been saved before the last login filled the disk.
        var linesWithFullDisk = server.Lines.SkipWhile(static line => !line.Contains(CrashServer.DiskIsFull));
        var reportedSave = linesWithFullDisk.FirstOrDefault(static line =>
            line.StartsWith(CrashServer.Saved) || line.Contains("Success: True")
        );
        Require(reportedSave is null, $"With a full disk, a save was reported as done: {reportedSave}");
        // Changes made on the full disk must be lost. With 40 saved and 55 reached, the next login
        // has to show 40.
        players.ForEach(static player => player.Highest = player.Saved);
    }

    /// <summary>Starts the server, logs everyone in and checks what they get.</summary>
    private ChildProcess StartAndCheck(int fillsDiskAt = 0)
    {
        var program = ChildProcess.FindProgram("CrashTool", "CrashTool");
        var server = new ChildProcess(program, installation.Environment, CrashServer.Command, $"{fillsDiskAt}");
        try
        {
            server.WaitFor(CrashServer.Listening);
            List<LoginResultCode> results = [];
            foreach (var player in players)
                player.StartLogin(results.Add);
            // The results arrive through callbacks while the clients are stepped.
            cluster.StepUntil(() => results.Count == PlayerCount);
            Require(results.TrueForAll(static code => code == LoginResultCode.SUCCEEDED), "A profile did not load");
        }
        catch
        {
            // The caller never receives this server, so it must be disposed of here, and its
            // output is printed first to explain the failure.
            Console.Error.WriteLine(server.Output);
            server.Dispose();
            throw;
        }

        foreach (var player in players)
        {
            var count = player.Client.Half<LedgerClient>().Count;
            // With 5 saved and 9 reached, 5 to 9 pass. A 4 means that a confirmed save was lost, a
            // 10 that a change was counted which no player made.
            if (count < player.Saved || count > player.Highest)
            {
                server.Dispose();
                throw new InvalidDataException($"A profile holds {count}, but {player.Saved} was saved and {player.Highest} was the most");
            }
            // What was loaded is the new floor, and changes above it died with the old server, so
            // the ceiling drops to it as well.
            player.Saved = count;
            player.Highest = count;
        }
        return server;
    }

    private void Play(double seconds, bool mayLogOut)
    {
        var played = Stopwatch.StartNew();
        // The body runs before the time is checked, so 0 seconds still plays one frame.
        do
        {
            foreach (var player in players.Where(static player => player.IsOnline))
            {
                // The first player never logs out, because PlayUntilNextSave needs one who can
                // still count up. Whoever leaves stays away until the next StartAndCheck.
                if (mayLogOut && player != players[0] && random.NextDouble() < LogoutChance)
                    player.Disconnect();
                else if (random.Next(2) == 0)
                    player.AddOne();
            }
            cluster.Step();
            MainLoop.Sleep(TestCluster.FrameSeconds);
        } while (played.Elapsed.TotalSeconds < seconds);
    }

    private void PlayUntilNextSave(ChildProcess server)
    {
        // Taken before the change below, so that a save which follows it at once is not missed.
        var saves = CountSaves(server);
        Play(seconds: 0, mayLogOut: false);
        // Play adds only by chance. This makes sure that there is something to save.
        players[0].AddOne();
        cluster.Step();
        var waited = Stopwatch.StartNew();
        while (CountSaves(server) == saves)
        {
            Require(waited.Elapsed < MaxWait, "A change was never saved");
            MainLoop.Sleep(0.001);
        }
        // Up to 4 milliseconds more, so that the kills land at different points after the first
        // reported save.
        MainLoop.Sleep(random.NextDouble() * 0.004);
    }

    private void Kill(ChildProcess server)
    {
        server.Send(ChildProcess.Signal.Kill);
        server.WaitForExit();
        // The clients outlive the server and must drop the dead connection before they log in
        // again.
        players.ForEach(static player => player.Disconnect());
        Require(secrets.FindLeaks(server.Lines).Count == 0, "The server logged a key");

        foreach (var line in server.Lines.Where(static line => line.StartsWith(CrashServer.Saved)))
        {
            // "Crash server: saved abc 7" leaves "abc" and "7". Lines are read in order, so a
            // player's last one decides.
            var words = line[CrashServer.Saved.Length..].Split(' ');
            players.Single(player => player.DeviceId == words[0]).Saved = int.Parse(words[1]);
            confirmedSaves++;
        }
    }

    private sealed class Player(TestGameClient client, LoginMessage login, SecretWatch secrets)
    {
        public TestGameClient Client => client;

        public string DeviceId => login.DeviceId;

        public bool IsOnline => client.Client.NetworkClient!.PlayerNetworkEntity != null;

        /// <summary>The count that the store has confirmed last.</summary>
        public int Saved { get; set; }

        /// <summary>The count that the server has if every change has reached it.</summary>
        public int Highest { get; set; }

        public void StartLogin(Action<LoginResultCode> onResult)
        {
            // Device id and key stay the same, which leads back to the same profile. Only the
            // access key is new for each attempt, and it joins the keys that must not be logged.
            var attempt = login with { AccessKey = Guid.NewGuid().ToString() };
            secrets.Add(attempt.AccessKey);
            client.Do(() =>
                client.StartLogin(writer => attempt.Write(writer, new ThirdPartyAuthData()), result => onResult(result.ResultCode))
            );
        }

        public void AddOne()
        {
            // Raised even if the kill swallows the change: the loaded count is then lower, which
            // the check allows.
            Highest++;
            client.Do<LedgerClient>(static ledger => ledger.AddOne());
        }

        public void Disconnect() => client.Do(() => client.Client.NetworkClient!.Disconnect(DisconnectReason.CLIENT_LOGOUT));
    }
}
