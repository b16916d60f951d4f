using System.Reflection;
using Tarvel.Infrastructure;
using static Tarvel.NetworkInternal;

/// <summary>
/// Relays the calls between a player's client and their <see cref="CrossServerNetworkEntityProxy"/> on the host of their match.
/// It is on the player's entity, and copies arguments and results without reading them.
/// </summary>
public sealed class CrossServerNetworkEntity : Component
{
    /// <summary>Far above any call or answer of a real client. The broker is shared, so one client must not fill it.</summary>
    private const int MaxClientMessageBytes = 4096;

    private const int MaxHeldCalls = 64;

    private static readonly Logger logger = Logging.GetLogger(typeof(CrossServerNetworkEntity));
    private static readonly MethodInfo rpcProxyMethod = FindHandler(nameof(RouteClientRPC));
    private static readonly MethodInfo rpcWithReplyProxyMethod = FindHandler(nameof(RouteClientRPCWithReply));

    /// <summary>By the client's sequence id.</summary>
    private readonly Dictionary<int, Action<NetworkReader>> clientRPCReplyHandlers = [];

    /// <summary>Twice the limit on emotes and touches, so that a player who reaches that one can still concede.</summary>
    private readonly RateLimiter clientCallLimiter = new(burst: 40, refillSeconds: 0.05);

    private readonly Queue<HostCall> heldCalls = new();
    private NetworkEntity netEntity = null!;
    private ProfileId profileId;
    private BrokerAddress outgoing;
    private int nextHostSequenceId;
    private bool isOpen;

    public string OutgoingRoutingKey => outgoing.RoutingKey;

    /// <summary>Starts to receive the host's calls. They are held back until <see cref="Open"/>.</summary>
    /// <returns>The mailbox, which the caller must close. It discards messages once this component is destroyed.</returns>
    public BrokerMailbox Initialise(RelayRoute route)
    {
        outgoing = route.GetProxyAddress(profileId.entryId!);
        return new BrokerMailbox(route.GetEntityAddress(profileId.entryId!), Receive);
    }

    /// <summary>
    /// Starts to relay. Call it when the client has been told that it has joined: the host's first calls come through another
    /// queue than that answer and can overtake it, but the client has no board for them yet.
    /// </summary>
    public void Open()
    {
        isOpen = true;
        while (heldCalls.TryDequeue(out var call))
            SendToClient(call);
        Run(ProbeHost());
    }

    /// <summary>Sends the client's calls of the methods of <typeparamref name="T"/> to the host.</summary>
    public void RegisterProxyRPCs<T>()
        where T : NetworkBehaviour
    {
        foreach (var method in NetworkBehaviour.GetRPCMethods(typeof(T)))
        {
            var handler = NetworkRPC.HasReply(method) ? rpcWithReplyProxyMethod : rpcProxyMethod;
            netEntity.RegisterRPC(method.Name, this, handler, handler.GetParameters());
        }
    }

    public void ClearProxyRPCs<T>()
        where T : NetworkBehaviour
    {
        foreach (var method in NetworkBehaviour.GetRPCMethods(typeof(T)))
            netEntity.UnregisterRPC(method.Name);
    }

    protected override void OnCreated()
    {
        netEntity = Object.Get<NetworkEntity>()!;
        profileId = Object.Get<SessionComponent>()!.profileId;
    }

    protected override void OnDestroyed() => netEntity.ForgetCallsOf(this);

    private static MethodInfo FindHandler(string name) =>
        typeof(CrossServerNetworkEntity).GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic)!;

    private void Receive(byte type, NetworkReader reader)
    {
        if (this == null)
            return;
        switch ((InternalMessageType)type)
        {
            case InternalMessageType.RPC:
                ReceiveCall(
                    new HostCall(SequenceId: reader.ReadInt32(), Name: reader.ReadString(), ExpectsReply: reader.ReadBoolean(), reader)
                );
                break;
            case InternalMessageType.RPCReply:
                ReceiveReply(sequenceId: reader.ReadInt32(), reader);
                break;
            default:
                throw BrokerMailbox.InvalidType(type);
        }
    }

    private void ReceiveCall(HostCall call)
    {
        logger.Log($"User: {profileId} Received x-server RPC {call.Name} ExpectsReply: {call.ExpectsReply}");

        // The proxy of the player's previous session sends to the same key until the host replaces it.
        if (call.SequenceId != nextHostSequenceId)
        {
            if (isOpen)
                throw new InvalidDataException($"Expected call {nextHostSequenceId}, not {call.SequenceId}");
            return;
        }
        nextHostSequenceId++;
        if (isOpen)
            SendToClient(call);
        else if (heldCalls.Count < MaxHeldCalls)
            heldCalls.Enqueue(call);
    }

    private void SendToClient(HostCall call)
    {
        if (!call.ExpectsReply)
        {
            netEntity.NetworkRPC(call.Name, call.Arguments);
            return;
        }

        var reply = netEntity.NetworkRPCWithReply<NetworkReader>(call.Name, call.Arguments);
        reply.Caller = this;
        reply.HandleReply(result => RouteClientReply(call, result));
    }

    private void RouteClientReply(HostCall call, NetworkReader result)
    {
        if (this == null || !CheckSize(result))
            return;
        using var writer = PooledNetworkWriter.Get();
        writer.Write((byte)InternalMessageType.RPCReply);
        writer.Write(call.SequenceId);
        SerialiseObject(result, writer);
        logger.Log($"Routing client RPC reply for RPC {call.Name} to {OutgoingRoutingKey}");
        outgoing.Publish(writer);
    }

    private void ReceiveReply(int sequenceId, NetworkReader result)
    {
        logger.Log($"User: {profileId} Received x-server RPC reply for msgSeqId {sequenceId}");
        if (clientRPCReplyHandlers.Remove(sequenceId, out var reply))
            reply(result);
        else if (BrokerMailbox.TryTakeLogLine())
            logger.LogError($"Missing reply handler for RPCReply. MsgSeqId: {sequenceId}");
    }

    private void RouteClientRPC(NetworkReader message) => TryForward(message);

    private void RouteClientRPCWithReply(NetworkReader message, Action<NetworkReader> reply)
    {
        message.SeekZero();
        message.ReadByte();
        var sequenceId = message.ReadInt32();
        if (TryForward(message))
            clientRPCReplyHandlers[sequenceId] = reply;
    }

    private bool TryForward(NetworkReader message)
    {
        if (!isOpen || !CheckSize(message) || !clientCallLimiter.TryTake())
            return false;
        using var writer = PooledNetworkWriter.Get();
        message.SeekZero();
        SerialiseObject(message, writer);
        logger.Log($"Routing client RPC to {OutgoingRoutingKey}");
        outgoing.Publish(writer);
        return true;
    }

    /// <summary>Returns whether a client's message may be relayed, and disconnects the client if not.</summary>
    private bool CheckSize(NetworkReader message)
    {
        if (message.dataSize <= MaxClientMessageBytes)
            return true;
        netEntity.Connection?.Disconnect(DisconnectReason.PROTOCOL_ERROR);
        return false;
    }

    /// <summary>A player who waits for their turn sends nothing, and would not notice that the host has lost their proxy.</summary>
    private IEnumerator<Wait?> ProbeHost()
    {
        while (true)
        {
            yield return Wait.RealSeconds(RelayRoute.ProbeSeconds);
            outgoing.Probe();
        }
    }

    private sealed record HostCall(int SequenceId, string Name, bool ExpectsReply, NetworkReader Arguments);
}
