using System.Reflection;
using System.Security.Cryptography.X509Certificates;

/// <summary>
/// Serves one service over JSON-RPC. A subclass maps each method to a lambda, whose parameters are filled by name from
/// the call's "params". Most lambdas call the service's mock. <see cref="Backend"/> finds every subclass by itself.
/// </summary>
public abstract class BackendService(NetworkServiceType serviceType) : Component
{
    private static readonly Logger logger = Logging.GetLogger(typeof(BackendService));
    private static readonly RpcError InternalError = new(code: -32603, "Internal error");

    private readonly Dictionary<string, long> instanceIdOfSession = [];
    private JsonRpcServer rpc = null!;

    public NetworkServiceType ServiceType => serviceType;

    /// <summary>Whether the backend creates the service's mock, from its <see cref="ServiceWiring"/>. Other mocks may need it.</summary>
    public virtual bool UsesMock => true;

    public int Port { get; private set; }

    public bool HasFixedPort { get; private set; }

    public string Url => $"wss://{Backend.Address}:{Port}";

    protected Backend Backend { get; private set; } = null!;

    protected virtual int MaxMessageBytes => WebSocketServer.DefaultMaxMessageBytes;

    /// <summary>The hub that holds the backend's mocks.</summary>
    protected static NetworkServices Mocks => NetworkServices.Instance;

    internal void Start(Backend backend, int port, X509Certificate2 certificate)
    {
        Backend = backend;
        rpc = new JsonRpcServer(backend.Environment) { SendsErrorData = true, MaxMessageBytes = MaxMessageBytes };
        rpc.SessionVerified += HandleSessionVerified;
        rpc.SessionClosed += HandleSessionClosed;

        var server = Object.Add<WebSocketServer>();
        server.CreateServer(serviceType.ToString(), backend.Address, port, certificate);
        server.AddJsonWebSocketService("/", rpc);
        server.StartServer();
        Port = server.Server!.Port;
        HasFixedPort = port != 0;
        MapMethods();
    }

    /// <summary>Declares the service's methods with <see cref="Request"/>, <see cref="Notification"/> and <see cref="Forward"/>.</summary>
    protected abstract void MapMethods();

    /// <summary>
    /// Called when a game server has connected to this service, before its first call, and when its last link has closed.
    /// </summary>
    protected virtual void OnServerConnectionChanged(long instanceId) { }

    /// <summary>Serves a request. The handler returns the result, or takes an <see cref="RpcCall"/> and replies through that.</summary>
    /// <param name="version">The highest version that is served.</param>
    protected void Request(string method, int version, Delegate handler)
    {
        var invoke = Bind(handler);
        rpc.RegisterRequestHandler(
            method,
            version,
            (session, parameters, _, reply) =>
            {
                var call = new RpcCall(instanceIdOfSession[session], parameters ?? new JObject(), reply);
                try
                {
                    var result = invoke(call);
                    if (handler.Method.ReturnType != typeof(void))
                        call.Reply(result);
                }
                catch (Exception exception)
                {
                    logger.LogException(exception);
                    call.Fail(InternalError);
                }
            }
        );
    }

    /// <summary>Serves a notification.</summary>
    protected void Notification(string method, int version, Delegate handler)
    {
        var invoke = Bind(handler);
        rpc.RegisterNotificationHandler(
            method,
            version,
            (session, parameters, _) => invoke(new RpcCall(instanceIdOfSession[session], parameters ?? new JObject(), reply: null))
        );
    }

    /// <summary>Sends the notifications that a mock loops back into its own server to the game servers instead.</summary>
    protected void Forward(string method, int version) =>
        Mocks.JsonRpcServer.RegisterNotificationHandler(
            method,
            version,
            (_, parameters, sentVersion) =>
            {
                foreach (var server in Backend.Servers.All)
                    server.Notify(method, sentVersion, parameters!);
            }
        );

    private void HandleSessionVerified(string session, JContainer parameters)
    {
        var instanceId = parameters.GetValueOrDefault<long>("instanceId");
        instanceIdOfSession[session] = instanceId;
        OnServerConnectionChanged(instanceId);
    }

    private void HandleSessionClosed(string session)
    {
        if (instanceIdOfSession.Remove(session, out var instanceId) && !instanceIdOfSession.ContainsValue(instanceId))
            OnServerConnectionChanged(instanceId);
    }

    private static Func<RpcCall, object?> Bind(Delegate handler)
    {
        var parameters = handler.Method.GetParameters();
        return call => handler.InvokeUnwrapped(Array.ConvertAll(parameters, parameter => ReadArgument(parameter, call)));
    }

    /// <summary>Returns null for a missing member, which the handler receives as its type's default.</summary>
    private static object? ReadArgument(ParameterInfo parameter, RpcCall call)
    {
        if (parameter.ParameterType == typeof(RpcCall))
            return call;
        var value = call.Parameters[parameter.Name!];
        if (value is null or { Type: JTokenType.Null })
            return null;
        return parameter.ParameterType.IsInstanceOfType(value) ? value : value.ToObject(parameter.ParameterType);
    }
}
