using static Tarvel.Infrastructure.NetworkServiceConfig;

/// <summary>A whole game server, from <see cref="ServerRoot"/> and the shipped configuration.</summary>
public sealed class TestServer(TestCluster cluster, string dataFolder, int gamePort, bool waitsForServices)
    : TestProcess(cluster, dataFolder)
{
    public int GamePort => gamePort;

    public NetworkServices Services => Get(static () => NetworkServices.Instance);

    /// <summary>Whether every network client, and the backend's link to this server, is connected.</summary>
    public bool IsConnectedToServices =>
        Services.Object.GetAll<NetworkServiceConnection>().TrueForAll(static client => client.IsConnected)
        && (
            Cluster.Backend?.Backend.Servers.Find(Services.DiscoveryService?.GetOurInstanceId() ?? 0) is { IsConnected: true }
            || !UsesBackend
        );

    protected override bool IsReady =>
        NetworkBootstrap.Instance is { IsInitialised: true } && ServerRoot.IsListening && (!waitsForServices || IsConnectedToServices);

    private bool UsesBackend =>
        World.Get<NetworkServiceConfig>().TryGetService(NetworkServiceType.DISCOVERY, out var entry)
        && entry.connectionMode == NetworkServiceConnectionMode.FIXED;

    /// <summary>Requests one of the admin web server's pages, without a socket.</summary>
    public WebPageRequest GetAdminPage(string path, Dictionary<string, string>? query = null)
    {
        var request = new WebPageRequest("GET", path) { Query = query ?? [] };
        var serving = Task.Run(() => Services.AdminWebSocketServer.ServeAsync(request));
        while (!serving.Wait(TimeSpan.FromMilliseconds(1)))
            Cluster.Step(seconds: 0);
        return request;
    }

    protected override void Prepare()
    {
        ClientNetworkConfig.Instance.isAvailable = false;
        ServerNetworkConfig.Instance.listenPort = gamePort;
        ServerSystemConfig.Instance.advertisedFrontendPort = gamePort;
        ServerSystemConfig.Instance.advertisedVOZPort = 0;
        World.Get<HostSecrets>().MonitorWord = TestKeys.MonitorWord;

        var config = Cluster.Backend?.Backend.CreateServerConfig() ?? NetworkServiceConfig.Instance;
        foreach (var row in ServiceWiring.CreateTable().Where(row => !config.TryGetService(row.ServiceType, out _)))
            config.networkServices.Add(
                new NetworkService { serviceType = row.ServiceType, connectionMode = NetworkServiceConnectionMode.MOCK }
            );
        config.networkEnvironmentName = TestKeys.Environment.name;
        config.networkEnvironmentKey = TestKeys.Environment.key;
        config.certificateAuthorityName = "authority.crt";
        config.IsInitialised = true;
        World.Set(config);
    }

    protected override void Boot() => BootRoles();
}
