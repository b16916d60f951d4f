using System.Diagnostics;
using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>
/// A server with the embedded services and stored players, who log in over UDP from other processes. Its world is current
/// until it is disposed.
/// </summary>
internal sealed class LoginServer : IDisposable
{
    private const double FrameSeconds = 1 / 60.0;
    private const double MaxWaitSeconds = 60;
    private const int MaxLoggingIn = 200;

    /// <summary>Two <see cref="Ledger"/> blocks of this size add about 10 KB to a new player's profile, as months of play would.</summary>
    private const int LedgerEntries = 300;

    private readonly Installation installation = new();
    private readonly List<ChildProcess> crowds = [];
    private readonly World world;
    private readonly World.Scope scope;

    public LoginServer(int storedPlayers)
    {
        installation.Set("Server", "serverNetworkConfig.json", "maxConnections", storedPlayers);
        PublicKeyFile = Path.Combine(installation.ConfigFolder, "publicKey.json");
        new LoginKeys().Write(
            Path.Combine(installation.ConfigFolder, ServerSystemConfig.changeInProductionSubPath, "privateKey.xml"),
            PublicKeyFile
        );
        var profile = CreateProfile();
        ProfileBytes = profile.ToString(Newtonsoft.Json.Formatting.None).Length;
        StorePlayers(installation.DataFolder, profile, storedPlayers);

        world = CreateWorld(installation.DataFolder);
        scope = world.Enter();
        world.Application.ConfigFolders.AddRange([installation.ConfigFolder, TestKeys.Folder]);
        AddLedger(world);
        ServerRoot.Declare(world);
        NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
        RunUntil(static () => ServerRoot.IsListening);
    }

    public int ProfileBytes { get; }

    public int Port => installation.GamePort;

    public string PublicKeyFile { get; }

    /// <summary>Starts a <see cref="LoginCrowd"/>, which ends with the server.</summary>
    public ChildProcess StartCrowd(int firstPlayer, int count, int maxLoggingIn = MaxLoggingIn)
    {
        crowds.Add(LoginCrowd.Start(Port, PublicKeyFile, firstPlayer, count, maxLoggingIn));
        return crowds[^1];
    }

    /// <summary>Returns the seconds that it took.</summary>
    /// <param name="onFrame">Gets the result of each <see cref="Step"/>.</param>
    public double RunUntil(Func<bool> condition, Action<double>? onFrame = null)
    {
        var waited = Stopwatch.StartNew();
        while (!condition())
        {
            if (waited.Elapsed.TotalSeconds > MaxWaitSeconds)
                throw new TimeoutException($"The server stays at {SessionTable.Instance.TotalSessions} players");
            var frameMs = Step();
            onFrame?.Invoke(frameMs);
        }
        return waited.Elapsed.TotalSeconds;
    }

    /// <summary>Runs one frame, waits for the next, and returns the milliseconds that the work took.</summary>
    public double Step()
    {
        var begin = Stopwatch.GetTimestamp();
        world.Step(FrameSeconds);
        var elapsed = Stopwatch.GetElapsedTime(begin);
        MainLoop.Sleep(FrameSeconds - elapsed.TotalSeconds);
        return elapsed.TotalMilliseconds;
    }

    public void Dispose()
    {
        crowds.ForEach(static crowd => crowd.Dispose());
        ServerShutdown.Instance.DestroyNow();
        scope.Dispose();
        world.Dispose();
        installation.Dispose();
    }

    /// <summary>The blocks of every component that a player has, as the game writes them.</summary>
    private static JObject CreateProfile()
    {
        using var cluster = new TestCluster();
        var server = cluster.StartServer(AddLedger);
        var session = cluster.StartPlayer(server, configure: Ledger.AddToClient).ServerHalf<SessionComponent>();
        return Json.ParseObject(server.Get(session.SerialiseSaveProfile));
    }

    private static void StorePlayers(string dataFolder, JObject profile, int count)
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
        for (var player = 0; player < count; player++)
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
}
