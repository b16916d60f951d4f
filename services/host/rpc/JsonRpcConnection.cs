using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

/// <summary>
/// The JSON-RPC client of one service. Use it from the main thread, where all callbacks and events run. It does not
/// reconnect by itself: <see cref="JsonRpcNetwork"/> does that.
/// </summary>
public sealed partial class JsonRpcConnection
{
    public const int ERROR_NOT_CONNECTED = -32000;
    public const int ERROR_UNREADABLE_REPLY = -32700;
    public const int ERROR_DISCONNECTED_FROM_SERVER = 10000;
    public const int ERROR_CONNECTING_TO_NEW_ENDPOINT = 10001;
    public const int ERROR_SHUTTING_DOWN = 10002;
    public const int ERROR_UNSUPPORTED_VERSION = 10003;
    public const int ERROR_UNSUPPORTED_METHOD = 10004;
    public const int ERROR_TIMEOUT = 10005;

    private const double ReconnectIntervalSeconds = 5;
    private const double TimeoutCheckIntervalSeconds = 1;

    private static readonly Logger logger = Logging.GetLogger(typeof(JsonRpcConnection));
    private static readonly TimeSpan FlushTimeout = TimeSpan.FromSeconds(5);

    private readonly World world = World.Current;
    private readonly Dictionary<int, PendingReply> replyCallbacks = [];
    private Func<Attempt> startAttempt;

    // Each attempt has its own queues, so the late events of a replaced socket reach nobody.
    private Attempt websocket;
    private int seqId;
    private double nextConnectionTime;
    private double lastTimeoutCheck;

    /// <summary>Starts to connect.</summary>
    /// <param name="specifiedInstance">In mode DISCOVERY, the instance to use. Null asks <paramref name="discoveryService"/>.</param>
    public JsonRpcConnection(
        DiscoveryService? discoveryService,
        NetworkService service,
        NetworkEnvironment environment,
        AppInstance? specifiedInstance
    )
    {
        if (service.connectionMode == NetworkServiceConnectionMode.MOCK)
            throw new IOException("Cannot construct a JsonRPCConnection with a connection mode of MOCK");

        AppInstance? instance = null;
        if (service.connectionMode == NetworkServiceConnectionMode.DISCOVERY)
        {
            if (discoveryService == null)
                throw new IOException(
                    "Cannot construct a JsonRPCConnection with a connection mode of DISCOVERY without a provided discovery service"
                );
            OnConnected += () => discoveryService.RecordConnectionSuccess(AppInstance!);
            OnDisconnected += () => discoveryService.RecordConnectionFailure(AppInstance!);
            instance =
                specifiedInstance
                ?? discoveryService.Query(service.serviceType, service.networkServiceVersion)
                ?? throw new IOException(
                    $"Discovery service has no records for app type: {service.serviceType} version: {service.networkServiceVersion}"
                );
            logger.Log($"Discovered service: {service.serviceType}");
        }
        ConnectToNewEndPoint(discoveryService, service, environment, instance);
    }

    /// <summary>Raised after every opening of the socket.</summary>
    public event Action? OnConnected;

    /// <summary>Raised after every close of the socket, and after every failed attempt to open it.</summary>
    public event Action? OnDisconnected;

    /// <summary>The instance that discovery named, or null for a fixed endpoint.</summary>
    public AppInstance? AppInstance { get; private set; }

    public string RemoteEndPoint { get; private set; } = "";

    public SocketState State => websocket.State;

    public bool IsConnected => State == SocketState.Open;

    public bool IsDisconnected => State == SocketState.Closed;

    public bool IsReadyForReconnect => websocket.HasReportedClose && world.Clock.RealTime > nextConnectionTime;

    public static JObject CreateBaseMessageObject(string method, int version) =>
        new()
        {
            ["jsonrpc"] = "2.0",
            ["method"] = method,
            ["version"] = version,
        };

    /// <summary>Fails the waiting requests, drops the socket and connects to <paramref name="appInstance"/> or the fixed URL.</summary>
    [MemberNotNull(nameof(websocket), nameof(startAttempt))]
    public void ConnectToNewEndPoint(
        DiscoveryService? discoveryService,
        NetworkService service,
        NetworkEnvironment environment,
        AppInstance? appInstance
    )
    {
        var isDiscovered = service.connectionMode == NetworkServiceConnectionMode.DISCOVERY;
        AppInstance = appInstance;
        RemoteEndPoint = isDiscovered ? appInstance!.Url : service.fixedEndpointUrl ?? "";
        logger.Log($"Connecting {service} to endpoint {RemoteEndPoint}");

        // Closed first, so that a request sent by a failing callback is refused and not left waiting.
        websocket?.Close("Changing endpoint");
        FailAllCallbacks(ERROR_CONNECTING_TO_NEW_ENDPOINT, "Connecting to new endpoint");

        startAttempt = () =>
        {
            var verification = CreateVerification(environment, isDiscovered ? discoveryService!.GetOurInstanceId() : null);
            return new Attempt(world.Get<WebTransport>().Current, RemoteEndPoint, environment, verification);
        };
        TryConnect();
    }

    /// <summary>Starts another attempt to connect to the same endpoint.</summary>
    [MemberNotNull(nameof(websocket))]
    public void TryConnect()
    {
        logger.Log($"JsonRpcConnection: Connecting to {RemoteEndPoint}");
        websocket?.Close("Changing endpoint");
        nextConnectionTime = world.Clock.RealTime + ReconnectIntervalSeconds;
        websocket = startAttempt();
    }

    public void SendRequest(string method, int version, uint? timeoutSeconds, Action<RpcError?, JToken?>? callback) =>
        SendRequest(method, version, parameters: null, timeoutSeconds, callback);

    /// <summary>Sends a request. The callback runs exactly once; if the socket is not open, inside this call.</summary>
    /// <param name="parameters">Read later on another thread, so do not change it afterwards.</param>
    /// <param name="timeoutSeconds">Null waits until the socket closes.</param>
    public void SendRequest(string method, int version, JContainer? parameters, uint? timeoutSeconds, Action<RpcError?, JToken?>? callback)
    {
        var id = ++seqId;
        var isSent = SendMessage(() =>
        {
            var message = CreateBaseMessageObject(method, version);
            message["id"] = id;
            if (parameters is not null)
                message["params"] = parameters;
            return message;
        });
        if (!isSent)
            callback?.Invoke(RpcError.NotConnected, null);
        else if (callback is not null)
            replyCallbacks[id] = new PendingReply(id, callback, world.Clock.RealTime + timeoutSeconds);
    }

    public void SendNotification(string method, int version) => SendMessage(() => CreateBaseMessageObject(method, version));

    /// <param name="parameters">Read later on another thread, so do not change it afterwards.</param>
    public void SendNotification(string method, int version, JContainer? parameters) =>
        SendMessage(() =>
        {
            var message = CreateBaseMessageObject(method, version);
            message["params"] = parameters;
            return message;
        });

    /// <summary>Delivers the socket's events and replies, and fails the requests that have timed out. Call it once per frame.</summary>
    public void Update()
    {
        ReportSocketEvents();
        if (!IsConnected)
            return;

        // Only what has arrived so far, or a fast peer could keep the frame from ending.
        var current = websocket;
        for (var left = current.IncomingCount; left > 0 && current.TryTakeMessage(out var message); left--)
        {
            try
            {
                HandleMessage(message);
            }
            catch (Exception exception)
            {
                logger.LogException(exception);
            }
        }
        FailExpiredRequests();
    }

    /// <summary>Fails the waiting requests, sends what is queued and closes the socket.</summary>
    /// <param name="waitsForFlush">Blocks until that is done, for a few seconds at most. Needed when the process is about to end.</param>
    public void Close(bool waitsForFlush = true)
    {
        var closed = websocket.Close("Shutting down");
        FailAllCallbacks(ERROR_SHUTTING_DOWN, "Shutting down");
        if (waitsForFlush)
            closed.Wait(FlushTimeout);
    }

    public void FailAllCallbacks(int code, string reason)
    {
        var waiting = replyCallbacks.Values.ToArray();
        replyCallbacks.Clear();
        foreach (var request in waiting)
            request.Fail(new RpcError(code, reason));
        if (replyCallbacks.Count > 0)
            logger.LogWarning("FailAllCallbacks ended with callbacks remaining - callbacks should not add further callbacks!");
    }

    private static string CreateVerification(NetworkEnvironment environment, long? instanceId)
    {
        var parameters = new JObject
        {
            ["environment"] = new JObject { ["name"] = environment.name, ["key"] = environment.key },
        };
        if (instanceId is not null)
            parameters["instanceId"] = instanceId;
        var message = CreateBaseMessageObject(JsonRpcServer.VerifyMethod, version: 1);
        message["params"] = parameters;
        return message.ToStringWithEmergencyLongQuoting(Formatting.None);
    }

    private static RpcError ReadError(JToken error)
    {
        try
        {
            return new RpcError(error.GetValueOrDefault<int>("code"), error.GetValueOrDefault<string>("message"), error["data"]);
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            return RpcError.UnreadableReply;
        }
    }

    private bool SendMessage(Func<JObject> messageCreator)
    {
        if (websocket.TrySend(() => messageCreator().ToStringWithEmergencyLongQuoting(Formatting.None)))
            return true;
        logger.LogError($"JsonRpcConnection: Not connected to {RemoteEndPoint} - discarding message");
        return false;
    }

    private void ReportSocketEvents()
    {
        // Read first: a socket that opens and closes in between must still report its opening before its close.
        var current = websocket;
        var close = current.CloseEvent;
        if (current.HasOpened && !current.HasReportedOpen)
        {
            current.HasReportedOpen = true;
            logger.Log($"JsonRpcConnection: Connected to {RemoteEndPoint}");
            logger.Raise(OnConnected);
        }
        if (close is null || current.HasReportedClose || current != websocket)
            return;

        current.HasReportedClose = true;
        if (close.Error is not null)
            logger.LogError($"Websocket error: {close.Error.GetBaseException().Message}");
        var type = close.Code == CloseEventArgs.GoingAway ? LogType.Log : LogType.Warning;
        logger.Log(type, $"Disconnected from {RemoteEndPoint}: {close.Reason} ({close.Code})");
        FailAllCallbacks(ERROR_DISCONNECTED_FROM_SERVER, "Disconnected from remote system");
        logger.Raise(OnDisconnected);
    }

    private void HandleMessage(JObject message)
    {
        var result = message["result"];
        var error = result is null ? message["error"] : null;
        if (result is null && error is null)
            return;
        if (message["id"] is not { } idToken)
        {
            logger.LogError($"Got 'reply' without an ID parameter: {SecretMask.Apply(message)}");
            return;
        }

        var id = (int)idToken;
        if (replyCallbacks.Remove(id, out var request))
            request.callback(error is null or { Type: JTokenType.Null } ? null : ReadError(error), result);
        else
            logger.LogWarning(
                $"JsonRpcConnection: Could not find replyCallback (may have timed out) for reply with id {id}\nMsg: {SecretMask.Apply(message)}"
            );
    }

    private void FailExpiredRequests()
    {
        var now = world.Clock.RealTime;
        if (now <= lastTimeoutCheck + TimeoutCheckIntervalSeconds)
            return;
        lastTimeoutCheck = now;
        foreach (var request in replyCallbacks.Values.Where(request => request.expiryTime < now).ToArray())
        {
            if (replyCallbacks.Remove(request.messageId))
                request.Fail(new RpcError(ERROR_TIMEOUT, "Request timed out"));
        }
    }

    /// <param name="expiryTime">In <see cref="Clock.RealTime"/>. Null waits until the socket closes.</param>
    private readonly record struct PendingReply(int messageId, Action<RpcError?, JToken?> callback, double? expiryTime)
    {
        public void Fail(RpcError error) => logger.Raise(callback, error, static (callback, error) => callback(error, null));
    }
}
