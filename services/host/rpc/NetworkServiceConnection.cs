using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The base of the JSON-RPC clients of the backend services. Each operation is one <see cref="Request"/> or <see cref="Notify"/>.</summary>
public abstract class NetworkServiceConnection : Component, ServiceConnection
{
    public event Action OnNextConnectedOrImmediately
    {
        add
        {
            if (IsConnected)
                value();
            else
                OnNextConnected += value;
        }
        remove => OnNextConnected -= value;
    }

    public event Action? OnNextConnected;

    public event Action OnEachReconnectionAndImmediatelyIfConnected
    {
        add
        {
            if (IsConnected)
                value();
            OnEachReconnection += value;
        }
        remove => OnEachReconnection -= value;
    }

    public event Action? OnEachReconnection;

    /// <summary>Set once by the host. Null until then, which for a discovered service lasts until discovery names an instance.</summary>
    public JsonRpcConnection? Connection
    {
        get;
        set
        {
            field = value;
            value?.OnConnected += HandleConnected;
        }
    }

    public bool IsConnected => Connection is { IsConnected: true };

    private Logger Logger => field ??= Logging.GetLogger(GetType());

    /// <summary>Sends a request and calls <paramref name="callback"/> exactly once: inside this call if the link is down.</summary>
    /// <param name="readResult">Converts the result. If it throws, the request fails with <see cref="RpcError.UnreadableReply"/>.</param>
    /// <param name="readError">Converts any failure, <see cref="RpcError.NotConnected"/> included.</param>
    protected void Request<T>(RpcRequest request, Func<JToken, T> readResult, Func<RpcError, T> readError, Action<T>? callback)
    {
        if (!IsConnected)
        {
            callback?.Invoke(readError(RpcError.NotConnected));
            return;
        }
        Connection!.SendRequest(
            request.Method,
            request.Version,
            request.Parameters,
            request.TimeoutSeconds,
            (error, result) =>
            {
                T outcome;
                try
                {
                    // A reply with "error": null has neither an error nor a result, and must not count as a success.
                    outcome = error is null && result is not null ? readResult(result) : Fail(error ?? RpcError.UnreadableReply);
                }
                catch (Exception exception)
                {
                    Logger.LogException(exception);
                    outcome = Fail(RpcError.UnreadableReply);
                }
                callback?.Invoke(outcome);
            }
        );

        T Fail(RpcError error)
        {
            if ((!error.IsShuttingDown || request.LogsShutdown) && request.DescribeError?.Invoke(error) is { } line)
                Logger.LogError(line);
            return readError(error);
        }
    }

    /// <summary>Sends a notification. Does nothing if the link is down.</summary>
    protected void Notify(string method, int version, JContainer parameters)
    {
        if (IsConnected)
            Connection!.SendNotification(method, version, parameters);
    }

    private void HandleConnected()
    {
        Logger.Raise(OnEachReconnection);
        Logger.Raise(OnNextConnected);
        OnNextConnected = null;
    }
}
