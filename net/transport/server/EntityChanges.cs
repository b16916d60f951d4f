namespace Tarvel;

/// <summary>What has changed on one entity: written once for each audience, however many receive it.</summary>
internal sealed class EntityChanges(NetworkEntity entity) : IDisposable
{
    private readonly List<NetworkBehaviour> dirty = [.. entity.AllNetBehavioursInSyncOrder.Where(IsDirty)];
    private readonly Dictionary<NetworkSyncTarget, List<(NetworkBehaviour Behaviour, PooledNetworkWriter State)>?> written = [];

    public static bool AreThereAny(NetworkEntity entity)
    {
        var behaviours = entity.AllNetBehavioursInSyncOrder;
        for (var i = 0; i < behaviours.Count; i++)
            if (IsDirty(behaviours[i]))
                return true;
        return false;
    }

    /// <summary>The behaviours whose changes were sent to at least one client.</summary>
    public HashSet<NetworkBehaviour> Sent { get; } = [];

    public IEnumerable<NetworkBehaviour> Unseen => dirty.Where(behaviour => !Sent.Contains(behaviour));

    /// <summary>Adds the changes for an audience. Returns false if one cannot be written; the receiver must then be dropped.</summary>
    public bool TryAddTo(RecordBatch updates, NetworkSyncTarget audience)
    {
        if (!written.TryGetValue(audience, out var states))
            written.Add(audience, states = Write(audience));
        if (states is null)
            return false;
        foreach (var (behaviour, state) in states)
            updates.AddState(entity.networkId, behaviour.SyncId, state.AsSpan());
        return true;
    }

    public void Dispose()
    {
        foreach (var states in written.Values)
        foreach (var (_, state) in states ?? [])
            state.Release();
    }

    private List<(NetworkBehaviour, PooledNetworkWriter)>? Write(NetworkSyncTarget audience)
    {
        var states = new List<(NetworkBehaviour Behaviour, PooledNetworkWriter State)>();
        foreach (var behaviour in dirty)
        {
            if ((behaviour.SyncTarget & audience) == 0)
                continue;
            Sent.Add(behaviour);
            try
            {
                foreach (var fragment in behaviour.SerialiseFragments(isInitial: false, audience))
                    states.Add((behaviour, fragment));
            }
            catch (Exception exception)
            {
                if (exception is StateTooLargeException)
                    behaviour.Logger.LogError(exception.Message);
                else
                    behaviour.Logger.LogException(exception);
                states.ForEach(static entry => entry.State.Release());
                return null;
            }
        }
        return states;
    }

    private static bool IsDirty(NetworkBehaviour behaviour) => behaviour.HasSyncableState && behaviour.IsDirty;
}
