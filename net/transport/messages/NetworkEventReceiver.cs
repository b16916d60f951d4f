namespace Tarvel;

/// <summary>A server or client that receives the events of its socket.</summary>
public interface NetworkEventListener
{
    string DebugName { get; }

    bool IsServer { get; }

    bool IsClient { get; }

    void HandleConnectionEvent(int connectionId, NetworkError error);

    void HandleDataError(int connectionId, NetworkError error);

    /// <summary>A whole message. The array is used again once this returns.</summary>
    void HandleDataEvent(int connectionId, int channelId, byte[] data, int dataSize);

    void HandleDisconnectionEvent(int connectionId, NetworkError error);

    /// <summary>Drops a connection from this side.</summary>
    void Disconnect(NetworkConnection connection, DisconnectReason reason);
}

/// <summary>
/// Reads the transport's events on the main thread, joins the packets of long messages and dispatches them to the hosts. An
/// exception affects only its event.
/// </summary>
public sealed class NetworkEventReceiver : MonoSingleton<NetworkEventReceiver>
{
    /// <summary>Bounds what one frame may spend on receiving; the rest waits for the next.</summary>
    private const int MaxReceivedPacketsPerFrame = 1000;

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkEventReceiver));

    private readonly Dictionary<int, Socket> netEventListeners = [];
    private readonly RateLimiter logLines = new(burst: 10, refillSeconds: 60);
    private readonly byte[] inBuffer = new byte[Packets.NETWORK_MESSAGE_MTU];

    private sealed record Socket(NetworkEventListener Listener, ConnectionConfig Config)
    {
        public Dictionary<int, Packets.Joiner> SplitMessageBuilders { get; } = [];
    }

    public void RegisterNetworkEventListener(int socketId, NetworkEventListener listener, ConnectionConfig config) =>
        netEventListeners.Add(socketId, new Socket(listener, config));

    public void UnregisterNetworkEventListener(int socketId, NetworkEventListener listener)
    {
        if (netEventListeners.TryGetValue(socketId, out var socket) && socket.Listener == listener)
            netEventListeners.Remove(socketId);
    }

    /// <summary>
    /// Drops a connection's partly received message. A connection that this side closes raises no event that would do so.
    /// </summary>
    public void Forget(int socketId, int connectionId)
    {
        if (netEventListeners.TryGetValue(socketId, out var socket))
            socket.SplitMessageBuilders.Remove(connectionId);
    }

    internal int CountConnections(int socketId) => netEventListeners[socketId].SplitMessageBuilders.Count;

    /// <param name="maxSeconds">The real time after which the remaining events wait for the next call.</param>
    public void Receive(int socketId, double maxSeconds = double.PositiveInfinity)
    {
        var clock = Clock;
        var deadline = clock.RealTime + maxSeconds;
        var transport = World.Get<NetworkTransport>().Wire;
        for (var taken = 0; taken < MaxReceivedPacketsPerFrame; taken++)
        {
            var happened = transport.Receive(socketId, inBuffer);
            if (happened.Type == NetworkEventType.Nothing)
                return;
            var data = inBuffer;
            if (happened.Error == NetworkError.MessageToLong)
            {
                data = new byte[happened.Size]; // only an encrypted login is that large
                happened = transport.Receive(socketId, data);
                if (logLines.TryTake())
                    logger.LogWarning($"Received unexpected large packet {happened.Size}");
            }
            Handle(socketId, happened, data);
            if (clock.RealTime > deadline)
                return;
        }
        if (logLines.TryTake())
            logger.LogError($"Got more than {MaxReceivedPacketsPerFrame} packets this frame - breaking out");
    }

    private void Handle(int socketId, NetworkEvent happened, byte[] data)
    {
        if (!netEventListeners.TryGetValue(socketId, out var socket))
            return;
        try
        {
            Handle(socket, socketId, happened, data);
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
        }
    }

    private void Handle(Socket socket, int socketId, NetworkEvent happened, byte[] data)
    {
        var listener = socket.Listener;
        var id = happened.ConnectionId;
        logger.Log(
            $"NetworkEventReceiver: {listener.DebugName} received network event {happened.Type}\n Socket: {socketId}\n Connection: {id}\n Channel: {happened.ChannelId}\n ErrorCode: {happened.Error}"
        );
        switch (happened.Type)
        {
            case NetworkEventType.ConnectEvent:
                socket.SplitMessageBuilders[id] = new Packets.Joiner(logLines);
                listener.HandleConnectionEvent(id, happened.Error);
                break;
            case NetworkEventType.DisconnectEvent:
                socket.SplitMessageBuilders.Remove(id);
                listener.HandleDisconnectionEvent(id, happened.Error);
                break;
            case NetworkEventType.DataEvent when happened.Error != NetworkError.Ok:
                listener.HandleDataError(id, happened.Error);
                break;
            // The transport reassembles the fragmented channel itself, and a closed connection has nothing to reassemble.
            case NetworkEventType.DataEvent
                when socket.Config.Channels[happened.ChannelId] == QosType.ReliableFragmented
                    || !socket.SplitMessageBuilders.ContainsKey(id):
                listener.HandleDataEvent(id, happened.ChannelId, data, happened.Size);
                break;
            case NetworkEventType.DataEvent:
                if (socket.SplitMessageBuilders[id].Add(data, happened.Size) is var (message, size))
                    listener.HandleDataEvent(id, happened.ChannelId, message, size);
                break;
        }
    }
}
