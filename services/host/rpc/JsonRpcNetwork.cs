using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>Owns the server's JSON-RPC connections, one per service type. Updates them every frame and reconnects them.</summary>
public sealed class JsonRpcNetwork : MonoSingleton<JsonRpcNetwork>
{
    private static readonly Logger logger = Logging.GetLogger(typeof(JsonRpcNetwork));

    private readonly Dictionary<NetworkServiceType, JsonRpcConnection> jsonRpcConnections = [];
    private readonly List<NetworkServiceType> typesOfFrame = [];
    private NetworkEnvironment environment = new(name: null, key: null);
    private DiscoveryService? discoveryService;

    /// <summary>The name of the deployment that this server belongs to.</summary>
    public string? EnvironmentName => environment.name;

    public void provideEnvironment(NetworkEnvironment environment) => this.environment = environment;

    public void provideDiscoveryService(DiscoveryService discoveryService) => this.discoveryService = discoveryService;

    public JsonRpcConnection CreateConnection(NetworkService service, AppInstance? specifiedInstance)
    {
        if (jsonRpcConnections.ContainsKey(service.serviceType))
            throw new InvalidOperationException($"There is a connection to {service.serviceType} already");
        return jsonRpcConnections[service.serviceType] = new JsonRpcConnection(discoveryService, service, environment, specifiedInstance);
    }

    public bool TryGetConnection(NetworkServiceType serviceType, [NotNullWhen(true)] out JsonRpcConnection? connection) =>
        jsonRpcConnections.TryGetValue(serviceType, out connection);

    /// <summary>Delivers the replies that have arrived, then closes every connection for good.</summary>
    public void Shutdown()
    {
        foreach (var connection in jsonRpcConnections.Values.ToArray())
        {
            if (connection.IsConnected)
                connection.Update();
            connection.Close();
        }
        jsonRpcConnections.Clear();
    }

    public void RegisterAdminWebPages(WebSocketServer server)
    {
        server.AddJsonWebHandler(
            "/json-rpc-network/connections",
            () =>
                new JObject(jsonRpcConnections.Select(static pair => new JProperty(pair.Key.ToString(), pair.Value.AppInstance?.ToJson())))
        );
        server.AddJsonWebHandler(
            "/json-rpc-network/status",
            () =>
            {
                var status = new JObject();
                foreach (var connection in jsonRpcConnections.Values)
                    status[connection.RemoteEndPoint] = connection.State.ToString();
                return status;
            }
        );
    }

    protected override void OnUpdate()
    {
        // A copy, because a callback may create a connection or shut all of them down.
        typesOfFrame.Clear();
        typesOfFrame.AddRange(jsonRpcConnections.Keys);
        foreach (var type in typesOfFrame)
        {
            if (!jsonRpcConnections.TryGetValue(type, out var connection))
                continue;
            if (connection.IsReadyForReconnect)
                Reconnect(type, connection);
            connection.Update();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Shutdown();
    }

    private void Reconnect(NetworkServiceType type, JsonRpcConnection connection)
    {
        if (!NetworkServiceConfig.Instance.TryGetService(type, out var service))
        {
            logger.LogError($"Somehow lost the {type} service!");
        }
        else if (service.connectionMode != NetworkServiceConnectionMode.DISCOVERY)
        {
            connection.TryConnect();
        }
        else if (discoveryService!.Query(type, service.networkServiceVersion) is { } instance)
        {
            if (instance.instanceId == connection.AppInstance?.instanceId)
                connection.TryConnect();
            else
                connection.ConnectToNewEndPoint(discoveryService, service, environment, instance);
        }
    }
}
