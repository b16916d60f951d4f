using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public enum NetworkAuthority
{
    Server = 0,
    Client = 1,
}

/// <summary>Which template others make their copy from.</summary>
public enum NetworkEntityType
{
    /// <summary>The owner and the others each get one of their own.</summary>
    Server = 1,
    Client = 2,
    ServerAndClient = 3,
}

public enum NetworkEntityDataSyncMode
{
    AS_OBSERVER_REBUILD = 0,
    EVERY_UPDATE = 1,
}

/// <summary>Who receives a state.</summary>
[Flags]
public enum NetworkSyncTarget
{
    /// <summary>The player who owns the entity.</summary>
    Owner = 1,

    /// <summary>Everyone else who sees the entity.</summary>
    Others = 2,
    OwnerAndOthers = 3,
}

/// <summary>
/// Makes a scene object exist on the server and on the clients that see it. Each player has one, and all calls of a
/// connection enter through it. Its behaviours hold the state and answer the calls.
/// </summary>
public partial class NetworkEntity : Component
{
    internal static readonly Logger logger = Logging.GetLogger(typeof(NetworkEntity));

    public NetworkEntityType entityType = NetworkEntityType.ServerAndClient;

    /// <summary>The template that receivers make their copy from.</summary>
    public string networkTypeId = "";

    /// <summary>For an entity of type Server: the owner's template.</summary>
    public string clientNetworkTypeId = "";

    /// <summary>For an entity of type Server: the template of the others.</summary>
    public string clientProxyNetworkTypeId = "";

    /// <summary>How often per second the entity's observers are recalculated. 0 uses the server's default.</summary>
    public float rebuildObserverFrequency;

    public NetworkEntityDataSyncMode dataSyncMode;

    private readonly Dictionary<int, NetworkBehaviour> netBehaviours = [];
    private readonly List<NetworkBehaviour> netBehavioursInSyncOrder = [];
    private NetworkConnection? ownConnection;
    private NetworkVisibilityChecker? visibilityChecker;
    private double nextObserverRebuildTime;
    private long frameOfObserverRebuild;

    public int networkId { get; internal set; }

    public NetworkEntity? parentEntity { get; internal set; }

    public NetworkAuthority Authority { get; set; }

    /// <summary>False while no behaviour has reported a change. Asking every container of every idle player took most of a frame.</summary>
    internal bool MayHaveChanges { get; set; } = true;

    internal float defaultRebuildObserverFrequency { get; set; }

    /// <summary>The connection of this entity, or of the nearest parent entity that has one.</summary>
    public NetworkConnection? Connection
    {
        get => ownConnection ?? parentEntity?.Connection;
        internal set => ownConnection = value;
    }

    /// <summary>Whether this is the server's copy. An entity without a connection counts as the server's.</summary>
    public bool IsServer => Connection is not { } connection || connection.IsServer;

    public bool IsClient => Connection is { IsClient: true };

    public bool IsConnected => Connection is { IsConnected: true };

    public IReadOnlyCollection<NetworkBehaviour> AllNetBehaviours => netBehaviours.Values;

    public IReadOnlyList<NetworkBehaviour> AllNetBehavioursInSyncOrder => netBehavioursInSyncOrder;

    public bool TryGetNetworkBehaviour(int syncId, [NotNullWhen(true)] out NetworkBehaviour? behaviour) =>
        netBehaviours.TryGetValue(syncId, out behaviour);

    /// <summary>Adds a behaviour to a live entity. Each side adds its own half.</summary>
    public T AddNetworkBehaviour<T>()
        where T : NetworkBehaviour, new()
    {
        var behaviour = Object.Add<T>();
        Register(behaviour);
        SortBySyncOrder();
        return behaviour;
    }

    public void DestroyNetworkBehaviour(NetworkBehaviour behaviour)
    {
        netBehaviours.Remove(behaviour.SyncId);
        netBehavioursInSyncOrder.Remove(behaviour);
        foreach (var rpc in behaviour.ListRPCs())
            rpcMessageHandlers.Remove(rpc.MethodHash);
        ForgetCallsOf(behaviour);
        behaviour.Destroy();
    }

    /// <summary>Returns the visibility checker of this entity, or of the nearest parent entity that has one.</summary>
    public NetworkVisibilityChecker? GetVisibilityChecker()
    {
        if (visibilityChecker == null)
            visibilityChecker = Object.Get<NetworkVisibilityChecker>();
        return visibilityChecker ?? parentEntity?.GetVisibilityChecker();
    }

    /// <summary>
    /// Whether the server decides now who sees the entity. Asked once a frame, parents first: the entities below follow
    /// their parent.
    /// </summary>
    internal bool RequiresObserverRebuild(Clock clock)
    {
        if (parentEntity is { } parent)
        {
            if (parent.frameOfObserverRebuild != clock.Frame)
                return false;
        }
        else
        {
            if (clock.UnscaledTime <= nextObserverRebuildTime)
                return false;
            nextObserverRebuildTime =
                clock.UnscaledTime + 1 / (rebuildObserverFrequency == 0 ? defaultRebuildObserverFrequency : rebuildObserverFrequency);
        }
        frameOfObserverRebuild = clock.Frame;
        return true;
    }

    internal bool RequiresDataSync(bool observersRebuiltThisFrame) =>
        observersRebuiltThisFrame
        || (parentEntity?.RequiresDataSync(observersRebuiltThisFrame: false) ?? (dataSyncMode == NetworkEntityDataSyncMode.EVERY_UPDATE));

    /// <summary>The template that a receiver makes its copy from.</summary>
    internal string TypeIdFor(NetworkSyncTarget audience) =>
        entityType != NetworkEntityType.Server ? networkTypeId
        : audience == NetworkSyncTarget.Owner ? clientNetworkTypeId
        : clientProxyNetworkTypeId;

    /// <summary>Logs a message that is too large for its receiver to reassemble. It is sent anyway.</summary>
    public void ValidateOutgoingNetworkEvent(NetworkInternal.InternalMessageType eventType, string description, int dataSize)
    {
        if (dataSize > Packets.NETWORK_RECEIVE_BUFFER_SIZE)
            logger.LogError($"Sent oversized message\nEventType: {eventType}\nName: {description}\nSize: {dataSize}");
    }

    protected override void OnCreated()
    {
        foreach (var behaviour in Object.GetAllInChildren<NetworkBehaviour>())
            Register(behaviour);
        SortBySyncOrder();
    }

    protected override void OnDestroyed()
    {
        IRPCReply?[] pending = [.. rpcCallbacks.Values, .. bufferedRpcs.Select(call => call.rpcReply)];
        foreach (var reply in pending)
            reply?.SetError();
    }

    private void Register(NetworkBehaviour behaviour)
    {
        netBehaviours.Add(behaviour.SyncId, behaviour);
        netBehavioursInSyncOrder.Add(behaviour);
        MayHaveChanges = true;
        foreach (var rpc in behaviour.ListRPCs())
        {
            if (rpcMessageHandlers.TryGetValue(rpc.MethodHash, out var other))
                throw new InvalidOperationException(
                    $"{other.BehaviourName} and {rpc.BehaviourName} on one entity both have a remote call {rpc.MethodName}: rename one"
                );
            rpcMessageHandlers.Add(rpc.MethodHash, rpc);
        }
    }

    private void SortBySyncOrder()
    {
        var order = World.Get<NetworkBehaviourSyncOrder>();
        var sorted = netBehavioursInSyncOrder.OrderBy(order.Of).ToArray();
        netBehavioursInSyncOrder.Clear();
        netBehavioursInSyncOrder.AddRange(sorted);
    }
}
