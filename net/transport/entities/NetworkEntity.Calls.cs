using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Tarvel;

public partial class NetworkEntity
{
    private readonly Dictionary<int, NetworkRPC> rpcMessageHandlers = [];
    private readonly Dictionary<int, IRPCReply> rpcCallbacks = [];
    private readonly Dictionary<string, RPCStat> sentRPCStatistics = [];
    private readonly List<BufferedRPC> bufferedRpcs = [];
    private bool bufferRPCs = true;
    private Func<bool>? countBadMessage;

    private sealed record BufferedRPC(string methodName, Arguments methodParams, IRPCReply? rpcReply);

    /// <summary>
    /// Holds back the server's calls until the client has the entity. Switching it off sends them in the order in which
    /// they were made. The server does so for players. For a child entity, its creator must.
    /// </summary>
    public bool BufferRPCs
    {
        get => bufferRPCs;
        set
        {
            bufferRPCs = value;
            if (value)
                return;
            var heldBack = bufferedRpcs.ToArray();
            bufferedRpcs.Clear();
            foreach (var call in heldBack)
                Send(call.methodName, call.methodParams, call.rpcReply);
        }
    }

    public IReadOnlyCollection<NetworkRPC> AllRPCHandlers => rpcMessageHandlers.Values;

    public IReadOnlyDictionary<string, RPCStat> SentRPCStatistics => sentRPCStatistics;

    /// <summary>Calls a method of the other side by its name.</summary>
    public void NetworkRPC(string rpcName, params object?[] parameters) => NetworkRPC(rpcName, Arguments.Of(parameters));

    public void NetworkRPC(string rpcName, Arguments parameters)
    {
        if (MayCall("Tried to send RPC"))
            SendOrHoldBack(rpcName, parameters, null);
    }

    /// <summary>Calls a method of the other side that answers. A call that cannot be sent gives a reply that has failed.</summary>
    public RPCReply<T> NetworkRPCWithReply<T>(string rpcName, params object?[] parameters)
    {
        var reply = new RPCReply<T>(rpcName);
        if (MayCall("Tried to send RPC"))
            SendOrHoldBack(rpcName, Arguments.Of(parameters), reply);
        else
            reply.SetError();
        return reply;
    }

    /// <summary>
    /// Stops waiting for the replies to a component's calls, without running their handlers. A reply that never comes would
    /// otherwise keep all that its handler refers to, such as a whole match, for as long as this entity lives.
    /// </summary>
    public void ForgetCallsOf(Component caller)
    {
        foreach (var (msgSeqId, reply) in rpcCallbacks)
        {
            if (ReferenceEquals(reply.Caller, caller))
                rpcCallbacks.Remove(msgSeqId);
        }
    }

    /// <summary>Routes a received call to the behaviour that declares it, on this entity or a child.</summary>
    public virtual void RouteRPC(int msgSeqId, NetworkReader reader)
    {
        var hash = reader.ReadInt32();
        if (!TryRouteRPC(hash, msgSeqId, reader) && CountBadMessage())
            logger.LogWarning($"Failed to route RPC with hash {hash}");
    }

    /// <summary>Routes a received reply to the call that waits for it.</summary>
    public void RouteRPCReply(NetworkReader reader)
    {
        var msgSeqId = reader.ReadInt32();
        if (!TryRouteRPCReply(msgSeqId, reader))
            logger.Log($"Failed to route reply with id {msgSeqId}");
    }

    /// <summary>Routes the calls of a name to another method, on any object.</summary>
    public void RegisterRPC(string rpcName, object invokeInstance, MethodInfo methodInfo, ParameterInfo[] parameterInfo)
    {
        var rpc = new NetworkRPC(rpcName, invokeInstance, methodInfo, parameterInfo);
        rpcMessageHandlers[rpc.MethodHash] = rpc;
    }

    public void UnregisterRPC(string rpcName) => rpcMessageHandlers.Remove(StringHash.Of(rpcName));

    /// <summary>Calls the entity's own method without the network.</summary>
    public void RouteRPCDirect(string rpcName, params object?[] arguments)
    {
        if (TryGetRPC(StringHash.Of(rpcName), out var rpc))
            rpc.InvokeDirect(arguments);
    }

    /// <summary>Sends one call now and returns its number, or -1. An entity whose player is elsewhere relays it.</summary>
    protected virtual int SendNetworkRPCInternal(string rpcName, bool expectsReply, Arguments parameters)
    {
        if (!sentRPCStatistics.TryGetValue(rpcName, out var statistics))
            sentRPCStatistics.Add(rpcName, statistics = new RPCStat());
        statistics.callCount++;
        if (Connection is not { } connection)
            return -1;
        var msgSeqId = connection.SendNetworkRPC(this, rpcName, parameters);
        if (msgSeqId == -1)
            connection.Disconnect(DisconnectReason.OUTGOING_QUEUE_FULL);
        logger.Log($"Sent RPC {rpcName}");
        return msgSeqId;
    }

    /// <inheritdoc cref="NetworkConnection.CountBadMessage"/>
    protected virtual bool CountBadMessage() => Connection?.CountBadMessage() ?? true;

    /// <summary>Finds the entity's own handler, for relays that do not reply through the connection.</summary>
    protected bool TryGetRPC(int methodHash, [NotNullWhen(true)] out NetworkRPC? rpc) =>
        rpcMessageHandlers.TryGetValue(methodHash, out rpc);

    private void SendOrHoldBack(string rpcName, Arguments parameters, IRPCReply? reply)
    {
        if (IsServer && BufferRPCs)
            bufferedRpcs.Add(new BufferedRPC(rpcName, parameters, reply));
        else
            Send(rpcName, parameters, reply);
    }

    private void Send(string rpcName, Arguments parameters, IRPCReply? reply)
    {
        var msgSeqId = SendNetworkRPCInternal(rpcName, reply is not null, parameters);
        if (reply is null)
            return;
        if (msgSeqId == -1)
            reply.SetError();
        else
            rpcCallbacks.Add(msgSeqId, reply);
    }

    private bool MayCall(string attempt)
    {
        if (Authority != NetworkAuthority.Server || !IsClient)
            return true;
        logger.LogError($"{attempt} to Server authority network entity. Discarding.");
        return false;
    }

    private bool TryRouteRPC(int hash, int msgSeqId, NetworkReader reader)
    {
        if (rpcMessageHandlers.TryGetValue(hash, out var rpc))
        {
            rpc.Statistics.callCount++;
            rpc.Invoke(reader, rpc.Replies ? ReplyTo(rpc.MethodName, msgSeqId) : null, countBadMessage ??= CountBadMessage);
            return true;
        }
        foreach (var child in Object.Children)
            if (child.Get<NetworkEntity>() is { } entity && entity.TryRouteRPC(hash, msgSeqId, reader))
                return true;
        return false;
    }

    private bool TryRouteRPCReply(int msgSeqId, NetworkReader reader)
    {
        if (rpcCallbacks.Remove(msgSeqId, out var reply))
        {
            reply.SetReply(reader, countBadMessage ??= CountBadMessage);
            return true;
        }
        foreach (var child in Object.Children)
            if (child.Get<NetworkEntity>() is { } entity && entity.TryRouteRPCReply(msgSeqId, reader))
                return true;
        return false;
    }

    private Action<object?, Type> ReplyTo(string methodName, int msgSeqId) =>
        (value, type) =>
        {
            logger.Log($"Sent reply from RPC {methodName}");
            if (Connection is { } connection && !connection.SendNetworkRPCReply(this, methodName, msgSeqId, value, type))
                connection.Disconnect(DisconnectReason.OUTGOING_QUEUE_FULL);
        };
}
