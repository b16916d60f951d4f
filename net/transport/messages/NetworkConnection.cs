namespace Tarvel;

/// <summary>Why a connection is dropped. It is logged and never sent.</summary>
public enum DisconnectReason
{
    TIMEOUT = 0,
    OUTGOING_QUEUE_FULL = 2,
    EDITOR_DISCONNECT_BUTTON = 3,
    EDITOR_DESTROY_BUTTON = 4,
    DISCONNECT_ALL = 5,
    CLIENT_LOGOUT = 6,
    LOGIN_FAILED = 7,
    CROSS_SERVER_CONNECTION_FAILED = 8,

    /// <summary>The peer sent an invalid message, or its copy of the state is out of date.</summary>
    PROTOCOL_ERROR = 9,
}

/// <summary>A host that sends bytes for its connections.</summary>
public interface NetworkMessageSender
{
    /// <summary>
    /// Sends one message now, split into packets if needed. Returns false if it must be sent again later, because the transport's
    /// queue is full.
    /// </summary>
    bool SendNetworkMessage(NetworkConnection connection, byte[] data, int length);
}

/// <summary>
/// One peer of a host. Messages wait in its queue until the host flushes it after the frame. Sending never blocks: a
/// full queue refuses, and its owner drops the connection rather than wait for a peer that cannot keep up.
/// </summary>
public sealed class NetworkConnection(
    NetworkEventListener listener,
    NetworkMessageSender sender,
    int connectionId,
    string ipAddress,
    int port,
    int maxSendQueueSize
)
{
    private readonly Queue<(PooledNetworkWriter Writer, bool IsEntityBatch)> queuedSends = new();
    private readonly RateLimiter logLines = new(burst: 10, refillSeconds: 60);
    private readonly RateLimiter badMessages = new(burst: 100, refillSeconds: 1);
    private RecordBatch? openEntityBatch;
    private int queuedEntityBatches;
    private int msgSequenceIdGenerator;

    public NetworkEventListener NetListener => listener;

    public NetworkMessageSender NetSender => sender;

    public int ConnectionId => connectionId;

    public string IpAddress => ipAddress;

    public int Port => port;

    /// <summary>The player's entity, while there is one.</summary>
    public NetworkEntity? networkEntity
    {
        get => field is { IsDestroyed: false } ? field : null;
        private set;
    }

    public int TotalMessagesReceived { get; private set; }

    public int TotalBytesReceived { get; private set; }

    public int TotalMessagesSent { get; private set; }

    public int TotalBytesSent { get; private set; }

    public int MaxMessageSizeSent { get; private set; }

    public int MaxMessageSizeReceived { get; private set; }

    public int MaxSendQueueSizeSeen { get; private set; }

    /// <summary>Until the host drops the connection.</summary>
    public bool IsConnected { get; internal set; } = true;

    public bool IsServer => listener.IsServer;

    public bool IsClient => listener.IsClient;

    public int NextMsgSequenceId => msgSequenceIdGenerator++;

    /// <summary>Logins that this connection has sent.</summary>
    internal int LoginAttempts { get; set; }

    /// <summary>
    /// Returns whether one more line about this peer's messages may be logged. Ask before every warning or error that a
    /// client can cause at will. Always true on a client.
    /// </summary>
    public bool TryTakeLogLine() => listener is not NetworkServer server || (logLines.TryTake() && server.TryTakeLogLine(this));

    /// <summary>
    /// Counts a message that could not be handled, and drops a client that keeps sending them. A few are normal: a call may
    /// arrive just after its behaviour was removed.
    /// </summary>
    /// <returns>Whether the message may be logged.</returns>
    public bool CountBadMessage()
    {
        if (IsServer && !badMessages.TryTake())
            Disconnect(DisconnectReason.PROTOCOL_ERROR);
        return TryTakeLogLine();
    }

    public bool OnListener(NetworkEventListener other) => ReferenceEquals(listener, other);

    public void LinkGameObject(NetworkEntity entity)
    {
        networkEntity = entity;
        entity.Connection = this;
    }

    public void RecordMessageReceived(int length)
    {
        TotalMessagesReceived++;
        TotalBytesReceived += length;
        MaxMessageSizeReceived = Math.Max(MaxMessageSizeReceived, length);
    }

    public void RecordMessageSent(int length)
    {
        TotalMessagesSent++;
        TotalBytesSent += length;
        MaxMessageSizeSent = Math.Max(MaxMessageSizeSent, length);
    }

    /// <summary>Queues a finished message; false when the queue is full.</summary>
    public bool SendNetworkMessage(PooledNetworkWriter writer)
    {
        QueueEntityBatch();
        // Spawns and despawns do not count. Otherwise players who log in and out repeatedly could get this peer dropped.
        if (queuedSends.Count - queuedEntityBatches >= maxSendQueueSize)
            return false;
        Queue(writer, isEntityBatch: false);
        return true;
    }

    /// <summary>
    /// Returns the batch of spawns or despawns at the end of the queue. It stays open until another message follows, because a
    /// message for each of many leaving players would fill every observer's queue.
    /// </summary>
    internal RecordBatch GetEntityBatch(NetworkInternal.InternalMessageType type)
    {
        if (openEntityBatch?.Type != type)
            QueueEntityBatch();
        return openEntityBatch ??= new RecordBatch(type);
    }

    /// <summary>Queues a finished message, or drops the connection when it does not keep up.</summary>
    internal bool SendOrDrop(PooledNetworkWriter writer)
    {
        if (SendNetworkMessage(writer))
            return true;
        Disconnect(DisconnectReason.OUTGOING_QUEUE_FULL);
        return false;
    }

    /// <summary>Passes as much of the queue to the transport as it accepts. Returns true if the queue is empty.</summary>
    public bool SendQueuedNetworkMessages()
    {
        do
        {
            while (queuedSends.TryPeek(out var next))
            {
                if (!sender.SendNetworkMessage(this, next.Writer.AsArray(), next.Writer.Position))
                    return queuedSends.Count == 0;
                ReleaseOldest();
            }
        } while (QueueEntityBatch());
        return true;
    }

    public void Disconnect(DisconnectReason reason)
    {
        listener.Disconnect(this, reason);
        QueueEntityBatch();
        while (queuedSends.Count > 0)
            ReleaseOldest();
    }

    /// <summary>Sends a typed message and returns its number, or -1 when the queue is full.</summary>
    public int SendNetworkMessage(MessageBody body)
    {
        using var writer = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.GameMessage);
        var sequenceId = NextMsgSequenceId;
        writer.Write(sequenceId);
        writer.Write(body.MsgTypeId);
        body.Serialize(writer);
        return SendNetworkMessage(writer) ? sequenceId : -1;
    }

    /// <summary>
    /// Sends a call and returns the sequence id that its reply will carry, or -1 if the queue is full.
    /// </summary>
    public int SendNetworkRPC(NetworkEntity sendingEntity, string rpcName, Arguments parameters)
    {
        using var writer = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.RPC);
        var sequenceId = NextMsgSequenceId;
        writer.Write(sequenceId);
        writer.Write(StringHash.Of(rpcName));
        parameters.Write(writer);
        if (!SendNetworkMessage(writer))
            return -1;
        sendingEntity.ValidateOutgoingNetworkEvent(NetworkInternal.InternalMessageType.RPC, rpcName, writer.Position);
        return sequenceId;
    }

    public bool SendNetworkRPCReply(NetworkEntity sendingEntity, string rpcName, int msgSeqId, object? returnVal, Type returnType)
    {
        using var writer = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.RPCReply);
        writer.Write(msgSeqId);
        NetworkInternal.SerialiseObject(returnVal, writer, returnType, NetworkTypeNameHandling.Auto);
        if (!SendNetworkMessage(writer))
            return false;
        sendingEntity.ValidateOutgoingNetworkEvent(NetworkInternal.InternalMessageType.RPCReply, rpcName, writer.Position);
        return true;
    }

    /// <summary>Answers a typed message.</summary>
    internal void SendMessageReply(int requestSequenceId, MessageBody body)
    {
        using var writer = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.GameMessageReply);
        writer.Write(NextMsgSequenceId);
        writer.Write(requestSequenceId);
        body.Serialize(writer);
        SendOrDrop(writer);
    }

    public void HandleRPC(NetworkReader reader) => networkEntity?.RouteRPC(reader.ReadInt32(), reader);

    public void HandleRPCReply(NetworkReader reader) => networkEntity?.RouteRPCReply(reader);

    public void HandleMessage(NetworkMessage message) => networkEntity?.RouteMessage(message);

    private bool QueueEntityBatch()
    {
        if (openEntityBatch is not { } batch)
            return false;
        openEntityBatch = null;
        foreach (var message in batch.Finish())
            Queue(message, isEntityBatch: true);
        batch.Dispose();
        return true;
    }

    private void ReleaseOldest()
    {
        var (writer, isEntityBatch) = queuedSends.Dequeue();
        if (isEntityBatch)
            queuedEntityBatches--;
        writer.Release();
    }

    private void Queue(PooledNetworkWriter writer, bool isEntityBatch)
    {
        writer.Retain();
        queuedSends.Enqueue((writer, isEntityBatch));
        if (isEntityBatch)
            queuedEntityBatches++;
        MaxSendQueueSizeSeen = Math.Max(MaxSendQueueSizeSeen, queuedSends.Count);
    }
}
