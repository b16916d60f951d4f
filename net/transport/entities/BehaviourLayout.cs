using System.Collections.Concurrent;
using System.Reflection;

namespace Tarvel;

/// <summary>The id that pairs the two halves of a feature. It defaults to the class name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkSyncIdAttribute(string id) : Attribute
{
    public string id { get; } = id;
}

/// <summary>Sets who receives a behaviour's state. The default is every observer of the entity.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NetworkSyncTargetAttribute(NetworkSyncTarget syncTarget) : Attribute
{
    public NetworkSyncTarget syncTarget { get; } = syncTarget;
}

/// <summary>The reflection data of a behaviour class, cached for each class.</summary>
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

    /// <summary>Whether the class serialises state of its own, besides its containers.</summary>
    public bool HasOwnState { get; }

    /// <summary>The RPC methods of the class, including inherited ones that are not private.</summary>
    public IReadOnlyList<MethodInfo> RPCMethods { get; }

    public Logger Logger { get; }

    public static BehaviourLayout Of(Type type) => layouts.GetOrAdd(type, static type => new BehaviourLayout(type));
}
