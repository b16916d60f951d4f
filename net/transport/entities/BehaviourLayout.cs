using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvel;

/// <summary>
/// The name by which the two halves of a feature find each other. Without it a behaviour goes by its class's name.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkSyncIdAttribute(string id) : Attribute
{
    public string id { get; } = id;
}

/// <summary>Who receives a behaviour's state; without it everyone who sees the entity.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkSyncTargetAttribute(NetworkSyncTarget syncTarget) : Attribute
{
    public NetworkSyncTarget syncTarget { get; } = syncTarget;
}

/// <summary>What a look through a behaviour's class finds, once for each class.</summary>
internal sealed class BehaviourLayout
{
    private const BindingFlags OwnMethods = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ConcurrentDictionary<Type, BehaviourLayout> layouts = new();

    private BehaviourLayout(Type type)
    {
        SyncId = StringHash.Of(type.GetCustomAttribute<NetworkSyncIdAttribute>()?.id ?? type.Name);
        SyncTarget = type.GetCustomAttribute<NetworkSyncTargetAttribute>()?.syncTarget ?? NetworkSyncTarget.OwnerAndOthers;
        HasOwnState =
            type.GetMethod(NetworkBehaviour.OwnStateWriter, OwnMethods, [typeof(NetworkWriter), typeof(bool)])!.DeclaringType
            != typeof(NetworkBehaviour);
        Logger = Logging.GetLogger(type);
        RPCMethods = [.. type.GetMethods(OwnMethods).Where(method => method.IsDefined(typeof(NetworkRPCAttribute)))];
    }

    public int SyncId { get; }

    public NetworkSyncTarget SyncTarget { get; }

    /// <summary>It writes a state of its own beside its containers.</summary>
    public bool HasOwnState { get; }

    /// <summary>All that the class declares, and what it inherits unless it is private there.</summary>
    public IReadOnlyList<MethodInfo> RPCMethods { get; }

    public Logger Logger { get; }

    public static BehaviourLayout Of(Type type) => layouts.GetOrAdd(type, static type => new BehaviourLayout(type));
}
