using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>
/// The game server's service hub. Its properties are null until <see cref="initialised"/>, and a service that is not
/// configured stays null. Each service adds its property in its own folder, in another part of this class.
/// </summary>
[SuppressMessage("Design", "CA1001", Justification = "OnDestroyed frees the log hook and the daemon connection")]
public sealed partial class NetworkServices : MonoSingleton<NetworkServices>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkServices));

    private readonly Dictionary<Type, ServiceConnection> services = [];
    private readonly List<NetworkServiceConnection> remoteServicesNeededForLogin = [];
    private Action<WebSocketServer>? pendingAdminPages;
    private Action? pendingWhenInitialised;
    private string? gitRevision;
    private string? dockerMachine;
    private string? dockerImageName;
    private string? containerId;
    private float frameRate;

    /// <summary>True once the wiring pass has ended.</summary>
    public bool initialised { get; private set; }

    /// <summary>Null if the configuration has no DISCOVERY entry.</summary>
    public DiscoveryService? DiscoveryService { get; private set; }

    /// <summary>Receives the calls that services make to this server.</summary>
    public JsonRpcServer JsonRpcServer { get; private set; } = null!;

    public DoryConnection DoryConnection { get; private set; } = null!;

    /// <summary>The TLS server that carries <see cref="JsonRpcServer"/>.</summary>
    public WebSocketServer VOZWebSocketServer { get; private set; } = null!;

    public WebSocketServer AdminWebSocketServer { get; private set; } = null!;

    /// <summary>The loopback server on which local tools command and stop this server.</summary>
    public WebSocketServer MonitorWebSocketServer { get; private set; } = null!;

    /// <summary>Null if no broker is used, or none is configured for <see cref="ServerLocation"/>.</summary>
    public IBrokerClient? LocalRabbitMQCluster { get; private set; }

    /// <summary>The environment variable SERVER_LOCATION, or null.</summary>
    public string? ServerLocation { get; private set; }

    /// <inheritdoc cref="ServerSystemConfig.isProductionServer"/>
    public bool IsProductionServer => ServerSystemConfig.Instance.isProductionServer;

    /// <summary>Returns the number of player sessions, for discovery. <see cref="ProfileWiring"/> sets it.</summary>
    public Func<int>? CountSessions { get; set; }

    /// <summary>Returns the mock or the network client that was wired for a service interface, or null.</summary>
    public TService? GetService<TService>()
        where TService : class, ServiceConnection => (TService?)services.GetValueOrDefault(typeof(TService));

    /// <summary>Calls <paramref name="action"/> at the end of the wiring pass, or at once if that has ended.</summary>
    public void WhenInitialised(Action action)
    {
        if (initialised)
            action();
        else
            pendingWhenInitialised += action;
    }

    /// <summary>Calls <paramref name="register"/> with the admin web server: at once, or as soon as that exists.</summary>
    public void RegisterAdminWebPages(Action<WebSocketServer> register)
    {
        if (AdminWebSocketServer is null)
            pendingAdminPages += register;
        else
            register(AdminWebSocketServer);
    }

    /// <summary>Returns whether the services that a login needs are connected, and logs why not.</summary>
    public bool IsReadyForLogin()
    {
        if (!initialised)
        {
            logger.Log("Not ready for login - not got network service config yet");
            return false;
        }
        if (remoteServicesNeededForLogin.Find(static service => !service.IsConnected) is not { } missing)
            return true;
        logger.Log($"Not ready for login - {missing.GetType().FullName} not connected");
        return false;
    }

    /// <summary>Returns what this server tells discovery about itself. The load balancer chooses servers by it.</summary>
    public JObject GetDiscoveryExtraInfo()
    {
        var config = ServerSystemConfig.Instance;
        return new JObject
        {
            ["frontendAddress"] = config.advertisedFrontendAddress,
            ["frontendPort"] = config.advertisedFrontendPort,
            ["numConnections"] = NetworkServer.IsInstantiated ? NetworkServer.Instance.NumConnections : 0,
            ["maxConnections"] = ServerNetworkConfig.Instance.maxConnections,
            ["clientVersionRequirements"] = config.clientVersionRequirements,
            ["containerId"] = containerId,
            ["serverLocation"] = ServerLocation,
            ["gitRevision"] = gitRevision,
            ["dockerMachine"] = dockerMachine,
            ["dockerImage"] = dockerImageName,
            ["numSessions"] = CountSessions?.Invoke() ?? 0,
            ["frameRate"] = frameRate,
            ["rabbitMqConnected"] = LocalRabbitMQCluster is { IsConnected: true },
        };
    }

    /// <summary>Deregisters from discovery and closes the links to the broker and the services. The last step of a shutdown.</summary>
    public void Quit()
    {
        foreach (var row in wiringTable)
            logger.Raise(row.Quit, this);
        DiscoveryService?.Quit();
        LocalRabbitMQCluster?.Disconnect();
        JsonRpcNetwork.Instance.Shutdown();
    }

    internal void AddService<TService>(TService service)
        where TService : class, ServiceConnection
    {
        services.Add(typeof(TService), service);
        if (service is Component { HasObject: false } component)
            Object.Add(component);
    }

    protected override void OnUpdate()
    {
        if (Clock.UnscaledStep > 0)
            frameRate = 1 / Clock.UnscaledStep;
        DoryConnection?.Service();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (grayLogEngineHook is not null)
            World.Log.Written -= grayLogEngineHook.HandleWorldLog;
        grayLogEngineHook?.Dispose();
        grayLogEngineHook = null;
        webConsole?.Dispose();
        DoryConnection?.Close();
    }
}
