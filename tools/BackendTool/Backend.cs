using System.Net;
using System.Security.Cryptography.X509Certificates;

/// <summary>
/// A stand-in for the backend platform: every <see cref="BackendService"/> in one world, each on a port of its own.
/// Discovery has a fixed port and tells game servers the others.
/// </summary>
public sealed class Backend
{
    /// <summary>The version under which every service is registered.</summary>
    public const string ServiceVersion = "1.0.0";

    /// <summary>The log receiver's port, counted from discovery's. The port between them is that of <see cref="WebServer"/>.</summary>
    public const int LogPortOffset = 2;

    /// <summary>The port of the first other service, counted from discovery's.</summary>
    public const int FirstServicePortOffset = 3;

    private readonly SceneObject root;

    private Backend(World world, IPAddress address, NetworkEnvironment environment)
    {
        Address = address;
        Environment = environment;
        root = world.Add(new SceneObject("Backend"));
        Servers = root.Add(new GameServerLinks(environment));
        Services = [.. FindServiceTypes().Select(type => (BackendService)root.Add(type)).OrderBy(static service => service.ServiceType)];
    }

    /// <summary>How many consecutive ports the tool takes, beginning with discovery's.</summary>
    public static int PortCount => FirstServicePortOffset + FindServiceTypes().Count() - 1;

    public IPAddress Address { get; }

    public NetworkEnvironment Environment { get; }

    public IReadOnlyList<BackendService> Services { get; }

    /// <summary>The links through which services call the game servers.</summary>
    public GameServerLinks Servers { get; }

    public DiscoveryBackend Discovery => Get<DiscoveryBackend>();

    /// <summary>A plain HTTP server for what clients call, one port above discovery. It starts when it is first asked for.</summary>
    public WebSocketServer WebServer => field ??= StartWebServer();

    /// <summary>Starts every service. The world needs a persistent folder and an initialised <see cref="SharedSystemConfig"/>.</summary>
    /// <param name="discoveryPort">0 takes a free port.</param>
    /// <param name="firstServicePort">The others follow in the order of their <see cref="NetworkServiceType"/>. 0 takes free ports.</param>
    /// <exception cref="IOException">A port cannot be opened.</exception>
    public static Backend Start(
        World world,
        IPAddress address,
        int discoveryPort,
        int firstServicePort,
        NetworkEnvironment environment,
        X509Certificate2 certificate
    )
    {
        using var current = world.Enter();
        var backend = new Backend(world, address, environment);
        var mocked = backend.Services.Where(static service => service.UsesMock).Select(static service => service.ServiceType);
        NetworkServices.Instance.HostMocks([.. mocked]);
        backend.Discovery.Start(backend, discoveryPort, certificate);
        var others = backend.Services.Where(static service => service is not DiscoveryBackend);
        foreach (var (index, service) in others.Index())
            service.Start(backend, firstServicePort == 0 ? 0 : firstServicePort + index, certificate);
        backend.Discovery.RegisterLocalServices();
        return backend;
    }

    public T Get<T>()
        where T : BackendService => Services.OfType<T>().Single();

    /// <summary>Returns the configuration of a game server that uses this backend. Services that it lacks stay mocks.</summary>
    public NetworkServiceConfig CreateServerConfig()
    {
        var served = Services.Select(static service => service.ServiceType).ToList();
        var config = new NetworkServiceConfig { networkEnvironmentName = Environment.name, networkEnvironmentKey = Environment.key };
        foreach (var type in served.Union(ServiceWiring.CreateTable().Select(static row => row.ServiceType)))
        {
            var isDiscovery = type == NetworkServiceType.DISCOVERY;
            config.networkServices.Add(
                new NetworkService
                {
                    serviceName = type.ToString(),
                    serviceType = type,
                    networkServiceVersion = $"^{ServiceVersion}",
                    connectionMode =
                        isDiscovery ? NetworkServiceConnectionMode.FIXED
                        : served.Contains(type) ? NetworkServiceConnectionMode.DISCOVERY
                        : NetworkServiceConnectionMode.MOCK,
                    fixedEndpointUrl = isDiscovery ? Discovery.Url : "",
                }
            );
        }
        return config;
    }

    private static IEnumerable<Type> FindServiceTypes() =>
        typeof(Backend)
            .Assembly.GetTypes()
            .Union(KnownTypes.All)
            .Where(static type => !type.IsAbstract && type.IsAssignableTo(typeof(BackendService)));

    private WebSocketServer StartWebServer()
    {
        var server = root.Add<WebSocketServer>();
        server.CreateServer("Backend HTTP", Address, Discovery.HasFixedPort ? Discovery.Port + 1 : 0);
        server.StartServer();
        return server;
    }
}
