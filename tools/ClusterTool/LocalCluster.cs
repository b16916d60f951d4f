using Newtonsoft.Json.Linq;

/// <summary>A broker, the backend and game servers behind its load balancer, as real processes on loopback.</summary>
internal sealed class LocalCluster : IDisposable
{
    public const string BackendIsReady = "The backend is running.";
    public const string ServerIsReady = "The server is running.";

    private const string ServerSettings = ServerSystemConfig.configFilename;
    private const string PublicKeyName = "publicKey.json";
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private readonly string folder;
    private readonly List<ClusterProcess> servers = [];
    private PrivateBroker? broker;

    /// <param name="folder">Holds all data and keys. A later cluster continues with what it finds there.</param>
    public LocalCluster(string folder, int backendPort)
    {
        this.folder = folder;
        Directory.CreateDirectory(LogFolder);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(folder, OwnerOnly);
        var environment = new Dictionary<string, string?>
        {
            [ProcessShell.DataVariable] = BackendFolder,
            [ProcessShell.ConfigVariable] = null,
        };
        Backend = new ClusterProcess(
            "backend",
            LogFolder,
            environment,
            ChildProcess.FindProgram("BackendTool", "BackendTool"),
            $"{backendPort}"
        );
    }

    /// <summary>How long a server may go without a frame before it reports a stall. The shipped time, unless a test changes it.</summary>
    public int StallErrorSeconds { get; init; } = 15;

    public ClusterProcess Backend { get; }

    public PrivateBroker Broker => broker!;

    public IReadOnlyList<ClusterProcess> Servers => servers;

    public string LogFolder => Path.Combine(folder, "logs");

    public string BackendFolder => Path.Combine(folder, "backend");

    /// <summary>The configuration folder of a client. It holds nothing secret.</summary>
    public string PlayerFolder => Path.Combine(folder, "players");

    private string LoginKeyFolder => Path.Combine(folder, "login-key");

    private string PublicKeyPath => Path.Combine(LoginKeyFolder, ClientSystemConfig.changeInProductionSubPath, PublicKeyName);

    /// <summary>Starts everything, and waits until the servers listen.</summary>
    /// <param name="serverCommand">The assembly and arguments of a server. Null is the game.</param>
    public void Start(int serverCount, string[]? serverCommand = null)
    {
        // The backend locks its data folder, so a second cluster fails here, before it has changed the first one's settings.
        Backend.Start();
        Backend.WaitFor(BackendIsReady);
        broker = new PrivateBroker();
        CreateLoginKey();
        WritePlayerFolder(loadBalancerUrl: Backend.WaitFor("Clients ask for a server at"));

        for (var number = 1; number <= serverCount; number++)
            servers.Add(CreateServer($"server{number}", serverCommand ?? [ChildProcess.FindProgram("App", "duskmire")]));
        servers.ForEach(static server => server.Start());
        servers.ForEach(static server => server.WaitFor(ServerIsReady));
    }

    /// <summary>Shuts the servers down, and then the backend. Returns the names of those that did not end in order.</summary>
    public List<string> Stop() => [.. StopAll(servers), .. StopAll([Backend])];

    public void Dispose()
    {
        servers.ForEach(static server => server.Dispose());
        Backend.Dispose();
        broker?.Dispose();
    }

    private static List<string> StopAll(List<ClusterProcess> processes)
    {
        processes.ForEach(static process => process.RequestStop());
        return [.. processes.Where(static process => process.WaitForExit() != 0).Select(static process => process.Name)];
    }

    /// <summary>A client encrypts its login for whichever server it is sent to, so all have the same key.</summary>
    private void CreateLoginKey()
    {
        var privateKeyPath = Path.Combine(LoginKeyFolder, ServerSystemConfig.changeInProductionSubPath, "privateKey.xml");
        if (!File.Exists(privateKeyPath))
            new LoginKeys().Write(privateKeyPath, PublicKeyPath);
    }

    private void WritePlayerFolder(string loadBalancerUrl)
    {
        const string ClientSettings = ClientSystemConfig.configFilename;
        if (Directory.Exists(PlayerFolder))
            Directory.Delete(PlayerFolder, recursive: true); // It may hold the client's version of an earlier build.
        Installation.Set(PlayerFolder, "Client", ClientSettings, nameof(ClientSystemConfig.loadBalancedMode), true);
        Installation.Set(PlayerFolder, "Client", ClientSettings, nameof(ClientSystemConfig.loadBalancerURL), loadBalancerUrl);
        Installation.Set(PlayerFolder, "Server", ServerNetworkConfig.configFilename, nameof(ServerNetworkConfig.isAvailable), false);
        File.Copy(PublicKeyPath, Path.Combine(PlayerFolder, ClientSystemConfig.changeInProductionSubPath, PublicKeyName), overwrite: true);
    }

    private ClusterProcess CreateServer(string name, string[] command)
    {
        using var installation = new Installation(folder: Path.Combine(folder, name));
        installation.Set("Server", ServerSettings, nameof(ServerSystemConfig.behindLoadBalancer), true);
        installation.Set("Server", ServerSettings, nameof(ServerSystemConfig.stallErrorSeconds), StallErrorSeconds);

        // The file gets the broker's password, and an operator may copy it out of the cluster's private folder.
        var settingsPath = Path.Combine(installation.ConfigFolder, ServerSystemConfig.changeInProductionSubPath, ServerSettings);
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(settingsPath, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        installation.Set("Server", ServerSettings, nameof(ServerSystemConfig.rabbitMqConfig), JObject.FromObject(Broker.Config));
        installation.AddConfigFolder(Path.Combine(BackendFolder, "server-config"));
        installation.AddConfigFolder(LoginKeyFolder);

        // As in ./serve: a collection scans the stack of every running match, so collect only after 256 MB.
        installation.Environment["DOTNET_GCgen0size"] = "10000000";
        return new ClusterProcess(name, LogFolder, installation.Environment, command);
    }
}
