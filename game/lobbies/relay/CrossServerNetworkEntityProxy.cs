using Tarvel.Infrastructure;
using static Tarvel.NetworkInternal;

/// <summary>
/// The entity of another server's player, on the host of their match. The match adds the player's seat to it as to a local
/// player's. Calls go through the broker, to and from the player's <see cref="CrossServerNetworkEntity"/>.
/// </summary>
public sealed class CrossServerNetworkEntityProxy : NetworkEntity
{
    private static readonly Logger logger = Logging.GetLogger(typeof(CrossServerNetworkEntityProxy));

    /// <summary>The home server passes on the client's arguments unread, so the client can cause errors here at will.</summary>
    private readonly RateLimiter logLines = new(burst: 10, refillSeconds: 60);

    private BrokerMailbox? mailbox;
    private BrokerAddress outgoing;
    private string crossServerEntityId = "";
    private int msgSequenceIdGenerator;

    public string OutgoingRoutingKey => outgoing.RoutingKey;

    /// <summary>The instance id of the player's home server.</summary>
    public long OwnerServerInstanceId { get; private set; }

    public void Initialise(RelayRoute route, string userId)
    {
        crossServerEntityId = userId;
        OwnerServerInstanceId = route.HomeId;
        outgoing = route.GetEntityAddress(userId);
        mailbox = new BrokerMailbox(route.GetProxyAddress(userId), Receive);
        Run(ProbeHomeServer());
    }

    /// <inheritdoc cref="BrokerMailbox.WhenReady"/>
    public void WhenReadyForMessaging(Action<bool> onComplete) => mailbox!.WhenReady(onComplete);

    /// <summary>Stops receiving at once, which frees the queue's name, and destroys the entity at the end of the frame.</summary>
    public void Close()
    {
        mailbox?.Close();
        StopRoutines();
        Object.Destroy();
    }

    /// <summary>Hands a client's call to a behaviour of this entity, and of no other.</summary>
    public override void RouteRPC(int msgSeqId, NetworkReader reader)
    {
        var hash = reader.ReadInt32();
        logger.Log($"Received x-server RPC {hash}");
        if (!TryGetRPC(hash, out var rpc))
        {
            if (TryTakeLogLine())
                logger.LogWarning($"Failed to route RPC with hash {hash}");
            return;
        }
        logger.Log($"User: {crossServerEntityId} received client RPC {rpc.MethodName}");
        rpc.Statistics.callCount++;
        rpc.Invoke(reader, (result, type) => SendReply(rpc.MethodName, msgSeqId, result, type), TryTakeLogLine);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        BufferRPCs = false;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mailbox?.Close();
    }

    protected override bool CountBadMessage() => TryTakeLogLine();

    protected override int SendNetworkRPCInternal(string rpcName, bool expectsReply, Arguments parameters)
    {
        using var writer = PooledNetworkWriter.Get();
        writer.Write((byte)InternalMessageType.RPC);
        writer.Write(msgSequenceIdGenerator);
        writer.Write(rpcName);
        writer.Write(expectsReply);
        parameters.Write(writer);
        logger.Log($"User: {crossServerEntityId} sent x-server RPC {rpcName} to {OutgoingRoutingKey}");
        outgoing.Publish(writer);
        return msgSequenceIdGenerator++;
    }

    private bool TryTakeLogLine() => logLines.TryTake() && BrokerMailbox.TryTakeLogLine();

    private void Receive(byte type, NetworkReader reader)
    {
        switch ((InternalMessageType)type)
        {
            case InternalMessageType.RPC:
                RouteRPC(reader.ReadInt32(), reader);
                break;
            case InternalMessageType.RPCReply:
                logger.Log($"User: {crossServerEntityId} routing RPC reply from x-server client on {OwnerServerInstanceId}");
                RouteRPCReply(reader);
                break;
            default:
                throw BrokerMailbox.InvalidType(type);
        }
    }

    private void SendReply(string methodName, int msgSeqId, object? result, Type resultType)
    {
        using var writer = PooledNetworkWriter.Get();
        writer.Write((byte)InternalMessageType.RPCReply);
        writer.Write(msgSeqId);
        SerialiseObject(result, writer, resultType, NetworkTypeNameHandling.Auto);
        logger.Log($"Sent RPC reply for {methodName} to {OutgoingRoutingKey}");
        outgoing.Publish(writer);
    }

    /// <summary>A match without a time limit sends nothing while it waits for this player, and would not notice their loss.</summary>
    private IEnumerator<Wait?> ProbeHomeServer()
    {
        while (true)
        {
            yield return Wait.RealSeconds(RelayRoute.ProbeSeconds);
            outgoing.Probe();
        }
    }
}
