/// <summary>Calls one game server. What is sent while the link is still opening waits for the outcome of that attempt.</summary>
public sealed class GameServerLink
{
    private const uint TimeoutSeconds = 15;

    private readonly JsonRpcConnection connection;
    private readonly Queue<Action> waiting = new();

    internal GameServerLink(AppInstance instance, NetworkEnvironment environment, Action<GameServerLink> onConnected)
    {
        Instance = instance;
        var endpoint = new NetworkService { serviceType = instance.appType, fixedEndpointUrl = instance.Url };
        connection = new JsonRpcConnection(discoveryService: null, endpoint, environment, specifiedInstance: null);
        connection.OnConnected += () => onConnected(this);
    }

    /// <summary>What the server reported in its last heartbeat.</summary>
    public AppInstance Instance { get; internal set; }

    public long InstanceId => Instance.instanceId;

    public bool IsConnected => connection.IsConnected;

    private bool IsOpening => connection.State == JsonRpcConnection.SocketState.Connecting;

    /// <summary>Sends a notification. It is lost if the link is down.</summary>
    public void Notify(string method, int version, JContainer parameters)
    {
        // Copied, because the same object may go to several servers and is serialised on their threads.
        var copy = (JContainer)parameters.DeepClone();
        Send(() =>
        {
            if (IsConnected)
                connection.SendNotification(method, version, copy);
        });
    }

    /// <summary>Sends a request. The callback runs exactly once.</summary>
    public void Request(string method, int version, JContainer? parameters, Action<RpcError?, JToken?> callback) =>
        Send(() =>
        {
            if (IsConnected)
                connection.SendRequest(method, version, parameters, TimeoutSeconds, callback);
            else
                callback(RpcError.NotConnected, null);
        });

    internal void Update()
    {
        connection.Update();
        if (!IsOpening)
            SendWaiting();
        if (connection.IsReadyForReconnect)
            connection.TryConnect();
    }

    internal void Close()
    {
        connection.Close(waitsForFlush: false);
        SendWaiting();
    }

    private void Send(Action send)
    {
        waiting.Enqueue(send);
        if (!IsOpening)
            SendWaiting();
    }

    private void SendWaiting()
    {
        while (waiting.TryDequeue(out var send))
            send();
    }
}
