using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Answers the JSON-RPC calls of sessions that have presented the environment. Handlers run on the main thread.</summary>
public sealed class JsonRpcServer : MainThreadWebSocketBehaviour<JObject>
{
    /// <summary>The session id of calls made by <see cref="SimulateRequest"/> and <see cref="SimulateNotification"/>.</summary>
    public const string SimulatedSessionId = "(simulated)";

    internal const string VerifyMethod = "_verifyenvironment";

    private static readonly Logger logger = Logging.GetLogger(typeof(JsonRpcServer));

    private readonly HandlerTable<NotificationHandler> notificationHandlers = new("notification");
    private readonly HandlerTable<RequestHandler> requestHandlers = new("request");
    private readonly HashSet<string> verifiedClients = [];
    private readonly HashSet<string> refusedClients = [];
    private readonly RateLimiter refusalLogLines = new(burst: 10, refillSeconds: 60);
    private readonly NetworkEnvironment networkEnvironment;

    public JsonRpcServer(NetworkEnvironment networkEnvironment)
    {
        this.networkEnvironment = networkEnvironment;
        RegisterNotificationHandler(VerifyMethod, currentVersion: 1, VerifyEnvironment);
    }

    /// <param name="replyHandler">Call it once, at once or later.</param>
    public delegate void RequestHandler(string websocketSessionId, JContainer? parameters, int version, ReplyHandler replyHandler);

    public delegate void NotificationHandler(string websocketSessionId, JContainer? parameters, int version);

    public delegate void ReplyHandler(RpcError? error, JToken? response);

    /// <summary>Raised with the session id and the parameters of its verification.</summary>
    public event Action<string, JContainer>? SessionVerified;

    /// <summary>Raised with the id of a verified session that has closed.</summary>
    public event Action<string>? SessionClosed;

    /// <summary>Whether error replies include <see cref="RpcError.data"/>. A game server's never do; a backend service's do.</summary>
    public bool SendsErrorData { get; init; }

    public static JObject GetErrorJson(int code, string? message, JToken idToken) =>
        new()
        {
            ["jsonrpc"] = "2.0",
            ["error"] = new JObject { ["code"] = code, ["message"] = message },
            ["id"] = (int)idToken,
        };

    /// <param name="currentVersion">The handler serves the versions from 1 to this.</param>
    public void RegisterRequestHandler(string methodName, int currentVersion, RequestHandler requestHandler) =>
        requestHandlers.Add(methodName, (currentVersion, requestHandler));

    /// <inheritdoc cref="RegisterRequestHandler"/>
    public void RegisterNotificationHandler(string methodName, int currentVersion, NotificationHandler notificationHandler) =>
        notificationHandlers.Add(methodName, (currentVersion, notificationHandler));

    /// <summary>Runs a request handler inside this call, for mocks. Without a fitting handler it logs an error and never replies.</summary>
    public void SimulateRequest(string method, int version, JContainer? parameters, ReplyHandler replyHandler)
    {
        if (requestHandlers.TryFind(method, version, message: null, out var handler))
            handler(SimulatedSessionId, parameters, version, replyHandler);
    }

    /// <summary>Runs a notification handler inside this call, for mocks.</summary>
    public void SimulateNotification(string method, int version, JContainer? parameters)
    {
        if (notificationHandlers.TryFind(method, version, message: null, out var handler))
            handler(SimulatedSessionId, parameters, version);
    }

    public override bool IsTrusted(string id) => verifiedClients.Contains(id);

    public override void OnOpen(string id) => logger.Log($"JsonRpcServer: OnOpen from {id}");

    public override void OnMessage(string id, string rawMessage, JObject message)
    {
        var isVerified = verifiedClients.Contains(id);
        var isVerification = message["method"] is JValue { Value: VerifyMethod };
        if (!isVerified && !isVerification)
            return;
        if (!isVerification)
            logger.Log($"JsonRpcServer: OnMessage : {SecretMask.Apply(message)} from {id}");

        try
        {
            if (isVerified)
                Dispatch(id, message);
            else
                DispatchVerification(id, message);
        }
        catch (Exception exception)
        {
            // The exception may quote the message, and nothing that a stranger sent is logged.
            if (isVerified)
                logger.LogException(exception);
        }
    }

    public override void OnClose(string id, CloseEventArgs e)
    {
        var wasVerified = verifiedClients.Remove(id);
        refusedClients.Remove(id);
        logger.Log($"JsonRpcServer: OnClose: {e.Code}: {(wasVerified ? e.Reason : SecretMask.Hidden)} from {id}");
        if (wasVerified)
            logger.Raise(SessionClosed, id);
    }

    private void DispatchVerification(string sessionId, JObject message)
    {
        if (message["id"] is { } id)
            SendUnsupportedMethod(sessionId, id);
        else if (message.GetValueOrDefault<int>("version") == 1)
            VerifyEnvironment(sessionId, (JContainer?)message["params"], version: 1);
    }

    private void Dispatch(string sessionId, JObject message)
    {
        var method = (string?)message["method"] ?? throw new InvalidDataException("The message has no method");
        var parameters = (JContainer?)message["params"];
        var version = message.GetValueOrDefault<int>("version");
        if (message["id"] is not { } idToken)
        {
            if (notificationHandlers.TryFind(method, version, message, out var notificationHandler))
                notificationHandler(sessionId, parameters, version);
            return;
        }

        // Read before the handler runs: a request that cannot be answered must have no effect.
        var id = (int)idToken;
        if (requestHandlers.TryFind(method, version, message, out var handler))
            handler(sessionId, parameters, version, (error, response) => Reply(sessionId, method, id, error, response));
        else if (requestHandlers.ContainsKey(method))
            SendJsonToSession(sessionId, GetErrorJson(JsonRpcConnection.ERROR_UNSUPPORTED_VERSION, "Unsupported version for request", id));
        else
            SendUnsupportedMethod(sessionId, id);
    }

    private void SendUnsupportedMethod(string sessionId, JToken id) =>
        SendJsonToSession(sessionId, GetErrorJson(JsonRpcConnection.ERROR_UNSUPPORTED_METHOD, "Unsupported method for request", id));

    private void Reply(string sessionId, string method, int id, RpcError? error, JToken? response)
    {
        if (error is null)
        {
            var success = new JObject
            {
                ["jsonrpc"] = "2.0",
                ["result"] = response,
                ["id"] = id,
            };
            SendJsonToSession(sessionId, success);
            return;
        }

        logger.Log($"JsonRpcServer: Error handling {method} rpc.\n{error.message}");
        var failure = GetErrorJson(error.code, error.message, id);
        if (SendsErrorData && error.data is not null)
            failure["error"]!["data"] = error.data;
        SendJsonToSession(sessionId, failure);
    }

    private void VerifyEnvironment(string sessionId, JContainer? parameters, int version)
    {
        var supplied = parameters?["environment"];
        var name = (string?)supplied?["name"];
        if (networkEnvironment.Accepts(name, (string?)supplied?["key"]))
        {
            if (verifiedClients.Add(sessionId))
                SessionVerified?.Invoke(sessionId, parameters!);
        }
        else if (refusedClients.Add(sessionId) && refusalLogLines.TryTake())
        {
            // A stranger can open hundreds of sessions a second. The name is logged only if it is ours and not the key, as the
            // monitor's is.
            var isSafeToLog = name == networkEnvironment.name && name != networkEnvironment.key;
            logger.LogError($"JsonRpcServer: Invalid network environment name/key supplied: {(isSafeToLog ? name : SecretMask.Hidden)}");
        }
    }

    private sealed class HandlerTable<THandler>(string kind) : Dictionary<string, (int HighestVersion, THandler Handler)>
        where THandler : Delegate
    {
        /// <summary>Finds the handler that serves this version of the method, or logs why there is none.</summary>
        public bool TryFind(string method, int version, JObject? message, [NotNullWhen(true)] out THandler? handler)
        {
            handler = null;
            if (!TryGetValue(method, out var entry))
            {
                var details = message is null ? "" : $"\nMsg: {SecretMask.Apply(message)}";
                logger.LogError($"JsonRpcServer: Could not find messageHandler for {kind} with method {method}{details}");
            }
            else if (version < 1 || version > entry.HighestVersion)
            {
                logger.LogError(
                    $"JsonRpcServer: Received unsupported version for {kind} {method}: {version} (supports up to version {entry.HighestVersion})"
                );
            }
            else
            {
                handler = entry.Handler;
            }
            return handler is not null;
        }
    }
}
