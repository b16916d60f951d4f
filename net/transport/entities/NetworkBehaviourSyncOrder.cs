namespace Tarvel;

/// <summary>In which order an entity's behaviours write their state. Those that are not named come at 0.</summary>
public sealed class NetworkBehaviourSyncOrder
{
    public List<NetworkBehaviorSyncOrderEntry> syncEntries = [];

    public int Of(NetworkBehaviour behaviour) => syncEntries.Find(entry => entry.netBehaviour == behaviour.GetType().Name)?.syncOrder ?? 0;
}

/// <param name="netBehaviour">The short name of a behaviour's class.</param>
public sealed record NetworkBehaviorSyncOrderEntry(string netBehaviour, int syncOrder);
