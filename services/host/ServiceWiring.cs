using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>
/// One row of the wiring table: how the host sets up one backend service. The host finds every subclass by itself, also
/// in the game's assembly. Most rows derive from <see cref="ServiceWiring{TService}"/>.
/// </summary>
public abstract class ServiceWiring(NetworkServiceType serviceType)
{
    /// <summary>The order of the rows: a service may use those above it. Other types come last.</summary>
    private static readonly NetworkServiceType[] Order =
    [
        NetworkServiceType.DISPLAYNAME,
        NetworkServiceType.PROFILE,
        NetworkServiceType.AUTH,
        NetworkServiceType.LOCK,
        NetworkServiceType.PRESENCE,
        NetworkServiceType.ACCOUNT_MANAGEMENT,
        NetworkServiceType.LEADERBOARD,
        NetworkServiceType.MATCHMAKING,
        NetworkServiceType.PUSH_NOTIFICATIONS_SENDER,
        NetworkServiceType.CONFIGURATION_MANAGEMENT,
    ];

    public NetworkServiceType ServiceType => serviceType;

    protected static GameId GameId => SharedSystemConfig.Instance.gameId;

    /// <summary>Creates one of each row, in wiring order.</summary>
    public static List<ServiceWiring> CreateTable() =>
        [
            .. KnownTypes
                .ThatAre<ServiceWiring>()
                .Select(static type => (ServiceWiring)Activator.CreateInstance(type)!)
                .OrderBy(static row => Order.Contains(row.ServiceType) ? Array.IndexOf(Order, row.ServiceType) : Order.Length),
        ];

    /// <summary>Runs on every game server, whether the service is configured or not.</summary>
    /// <param name="entry">The service's entry in the configuration, or null.</param>
    protected internal abstract void Wire(NetworkServices host, NetworkService? entry);

    /// <summary>Runs when the host quits, while the links to the services are still open.</summary>
    protected internal virtual void Quit(NetworkServices host) { }

    /// <summary>Creates the mock alone, without the handlers that a game server adds.</summary>
    internal virtual void AddMock(NetworkServices host) { }
}

/// <summary>The row of a service that has a mock and a network client. Both are components; the host adds them to its object.</summary>
public abstract class ServiceWiring<TService>(NetworkServiceType serviceType) : ServiceWiring(serviceType)
    where TService : class, ServiceConnection
{
    /// <summary>Whether logins are refused while the network client is not connected.</summary>
    protected virtual bool IsNeededForLogin => false;

    protected internal override void Wire(NetworkServices host, NetworkService? entry)
    {
        if (entry is null)
            return;
        if (entry.connectionMode == NetworkServiceConnectionMode.MOCK)
        {
            AddMock(host);
        }
        else
        {
            var client = CreateClient(host);
            host.AddService(client);
            host.SetupNetworkService(entry, (NetworkServiceConnection)(object)client, IsNeededForLogin);
        }
        OnWired(host, host.GetService<TService>()!);
    }

    internal sealed override void AddMock(NetworkServices host) => host.AddService(CreateMock(host));

    protected abstract TService CreateMock(NetworkServices host);

    /// <summary>Returns a <see cref="NetworkServiceConnection"/>. The host connects it.</summary>
    protected abstract TService CreateClient(NetworkServices host);

    /// <summary>Runs on a game server after the mock or the client was created. Register JSON-RPC handlers and admin pages here.</summary>
    protected virtual void OnWired(NetworkServices host, TService service) { }
}
