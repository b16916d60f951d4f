using System.Diagnostics;
using Newtonsoft.Json.Linq;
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
    private const double FrameSeconds = 1 / 60.0;
    private const double MaxFrameMs = 16;
    private const double MaxGroupSeconds = 60;

    /// <summary>Two <see cref="Ledger"/> blocks of this size add about 10 KB to a new player's profile, as months of play would.</summary>
    private const int LedgerEntries = 300;

    public static void Run()
    {
        if (LoginCrowd.RunIfAsked())
            return;

        using var installation = new Installation();
        installation.Set("Server", "serverNetworkConfig.json", "maxConnections", MaxPlayers);
        var publicKey = Path.Combine(installation.ConfigFolder, "publicKey.json");
        new LoginKeys().Write(
            Path.Combine(installation.ConfigFolder, ServerSystemConfig.changeInProductionSubPath, "privateKey.xml"),
            publicKey
        );
        var profile = CreateProfile();
        Figures.Print("profile_kb", profile.ToString(Newtonsoft.Json.Formatting.None).Length / 1024.0);
        StorePlayers(installation.DataFolder, profile);

        List<ChildProcess> crowds = [];
        using var world = CreateWorld(installation.DataFolder);
        using var current = world.Enter();
        try
        {
            StartServer(world, installation);
            Measure(world, first => crowds.Add(LoginCrowd.Start(installation.GamePort, publicKey, first, GroupSize)));
            MeasureShutdown(world);
        }
        finally
        {
            crowds.ForEach(static crowd => crowd.Dispose());
            ServerShutdown.Instance.DestroyNow();
        }
    }

    private static void Measure(World world, Action<int> startGroup)
    {
        var sessions = SessionTable.Instance;
        var emptyBytes = GC.GetTotalMemory(forceFullCollection: true);
        var loginSeconds = 0.0;
        var idlePlayers = 0;
        while (idlePlayers == sessions.TotalSessions && idlePlayers < MaxPlayers)
        {
            startGroup(idlePlayers);
            RunUntil(world, () => sessions.TotalSessions > idlePlayers);
            var seconds = RunUntil(world, () => sessions.TotalSessions == idlePlayers + GroupSize);
            loginSeconds += seconds;

            var frameMs = Figures.Percentile(Enumerable.Range(0, IdleFrames).Select(_ => Step(world)), 95);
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
    private static void MeasureShutdown(World world)
    {
        var isComplete = false;
        var elapsed = Stopwatch.StartNew();
        ServerShutdown.Instance.RequestShutdown(() => isComplete = true);
        var worstFrameMs = elapsed.Elapsed.TotalMilliseconds;
        while (!isComplete)
            worstFrameMs = Math.Max(worstFrameMs, Step(world));
        Figures.Print("shutdown_s", elapsed.Elapsed.TotalSeconds);
        Figures.Print("shutdown_worst_frame_ms", Math.Round(worstFrameMs));
    }

    /// <summary>The blocks of every component that a player has, as the game writes them.</summary>
    private static JObject CreateProfile()
    {
        using var cluster = new TestCluster();
        var server = cluster.StartServer(AddLedger);
        var session = cluster.StartPlayer(server, configure: Ledger.AddToClient).ServerHalf<SessionComponent>();
        return Json.ParseObject(server.Get(session.SerialiseSaveProfile));
    }

    private static void StorePlayers(string dataFolder, JObject profile)
    {
        using var world = CreateWorld(dataFolder);
        using var current = world.Enter();
        DocStoreProvider.Instance.FlushToDisk = false;
        var store = new DocStoreProfileService();
        var names = new MockDisplayNameService();
        var blocks = profile
            .Properties()
            .Select(block => (block.Name, Version: (int)block.Value["version"]!, Data: Compact(block)))
            .ToList();
        for (var player = 0; player < MaxPlayers; player++)
        {
            var id = ProfileId.ForUser(LoginCrowd.DeviceId(player));
            DeviceKeyTable.VerifyOrRegister(id.entryId, LoginCrowd.DeviceKey(player));
            MockPuidUtils.AddPuidRecord(id.entryId!);
            names.SetDisplayName(id, new DisplayName("Player", player), DisplayNameExternalSource.NONE, static (_, _) => { });
            var request = new SaveAndUnlockProfileRequest(id);
            foreach (var (name, version, data) in blocks)
                request[name] = new(name, store.ProfileBlockLocks.TryAcquire(id.BlockKey(name)), version, data, unlock: true, save: true);
            store.SaveAndUnlockProfiles([request], null);
        }

        static string Compact(JProperty block) => block.Value["data"]!.ToString(Newtonsoft.Json.Formatting.None);
    }

    private static World CreateWorld(string dataFolder)
    {
        var world = new World(new Clock(runsByItself: true));
        world.Application.PersistentFolder = dataFolder;
        world.Log.Written += static (_, text, _) => Console.Error.WriteLine(text);
        return world;
    }

    private static void AddLedger(World world)
    {
        Ledger.AddToServer(world);
        world.Get<Ledger>().EntryCount = LedgerEntries;
    }

    private static void StartServer(World world, Installation installation)
    {
        world.Application.ConfigFolders.AddRange([installation.ConfigFolder, TestKeys.Folder]);
        AddLedger(world);
        ServerRoot.Declare(world);
        NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
        RunUntil(world, static () => ServerRoot.IsListening);
    }

    /// <summary>Returns the seconds that it took.</summary>
    private static double RunUntil(World world, Func<bool> condition)
    {
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            if (waited.Elapsed.TotalSeconds > MaxGroupSeconds)
                throw new TimeoutException($"The server stays at {SessionTable.Instance.TotalSessions} players");
            Step(world);
        }
        return waited.Elapsed.TotalSeconds;
    }

    /// <summary>Runs one frame, waits for the next, and returns the milliseconds that the work took.</summary>
    private static double Step(World world)
    {
        var begin = Stopwatch.GetTimestamp();
        world.Step(FrameSeconds);
        var elapsed = Stopwatch.GetElapsedTime(begin);
        MainLoop.Sleep(FrameSeconds - elapsed.TotalSeconds);
        return elapsed.TotalMilliseconds;
    }
}
