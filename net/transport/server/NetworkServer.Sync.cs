namespace Tarvel;

/// <content>What is sent each frame: despawns, spawns and state changes.</content>
public sealed partial class NetworkServer
{
    // The message around a record takes a few bytes more.
    private const int LargestRecord = Packets.NETWORK_RECEIVE_BUFFER_SIZE - 16;

    private readonly BatchPerConnection destroyMessagesPerConnection = new(NetworkInternal.InternalMessageType.DestroyNetworkEntity);
    private readonly BatchPerConnection createMessagesPerConnection = new(NetworkInternal.InternalMessageType.CreateNetworkEntity);
    private readonly BatchPerConnection updateMessagesPerConnection = new(NetworkInternal.InternalMessageType.UpdateNetworkEntity);
    private readonly SyncPass framePass = new();
    private HashSet<NetworkConnection> rebuiltObserverSet = [];

    private void Synchronise()
    {
        var clock = Clock;
        for (var i = 0; i < networkEntities.Count; i++)
        {
            var wrapper = networkEntities[i];
            if (wrapper.networkEntity.IsDestroyed)
            {
                // The object was destroyed directly. The clients must still be notified.
                foreach (var connection in wrapper.networkVisibility)
                    destroyMessagesPerConnection[connection].Add(wrapper.networkEntity.networkId);
                RemoveFromTable(wrapper.networkEntity);
                i--;
                continue;
            }
            var isRebuilt = wrapper.networkEntity.RequiresObserverRebuild(clock);
            if (isRebuilt)
                RebuildObservers(wrapper);
            var entity = wrapper.networkEntity;
            if (!entity.MayHaveChanges || !entity.RequiresDataSync(isRebuilt))
                continue;
            entity.MayHaveChanges = EntityChanges.AreThereAny(entity);
            if (entity.MayHaveChanges)
                AddChanges(wrapper);
        }

        destroyMessagesPerConnection.SendAll(framePass.LostConnections);
        createMessagesPerConnection.SendAll(framePass.LostConnections);
        updateMessagesPerConnection.SendAll(framePass.LostConnections);
        framePass.Commit();
        framePass.Finish();
    }

    private void RebuildObservers(NetworkEntityWrapper wrapper)
    {
        rebuiltObserverSet.Clear();
        if (wrapper.networkEntity.GetVisibilityChecker() is not { } checker || !checker.RebuildObserverVisibility(rebuiltObserverSet))
            return;
        var before = wrapper.networkVisibility;
        wrapper.networkVisibility = rebuiltObserverSet;
        rebuiltObserverSet = before;

        var entity = wrapper.networkEntity;
        var owner = wrapper.networkEntity.Connection;
        foreach (var connection in before)
            if (connection != owner && !wrapper.networkVisibility.Contains(connection))
                destroyMessagesPerConnection[connection].Add(entity.networkId);
        foreach (var connection in wrapper.networkVisibility)
            if (connection != owner && !before.Contains(connection))
                AddCreation(entity, createMessagesPerConnection[connection], updateMessagesPerConnection[connection]);
    }

    private void AddChanges(NetworkEntityWrapper wrapper)
    {
        using var changes = new EntityChanges(wrapper.networkEntity);
        foreach (var connection in wrapper.networkVisibility)
            if (!changes.TryAddTo(updateMessagesPerConnection[connection], AudienceOf(wrapper.networkEntity, connection)))
                framePass.LostConnections.TryAdd(connection, DisconnectReason.PROTOCOL_ERROR);
        framePass.AddSent(changes);
        foreach (var behaviour in changes.Unseen)
            behaviour.CommitUnseen();
    }

    private static void AddCreation(NetworkEntity entity, RecordBatch creations, RecordBatch updates)
    {
        using var record = PooledNetworkWriter.Get();
        WriteCreation(entity, NetworkSyncTarget.Others, record, updates);
        creations.Add(record.AsSpan());
    }

    /// <summary>Writes an entity's record with its whole state. What one message cannot hold follows as updates.</summary>
    private static void WriteCreation(NetworkEntity entity, NetworkSyncTarget audience, NetworkWriter record, RecordBatch updates)
    {
        record.Write(entity.networkId);
        record.Write(entity.parentEntity?.networkId ?? NoParent);
        record.Write(entity.TypeIdFor(audience));
        WriteWholeState(entity, audience, record, updates);
    }

    private static void WriteWholeState(NetworkEntity entity, NetworkSyncTarget audience, NetworkWriter record, RecordBatch updates)
    {
        var isFull = false;
        foreach (var behaviour in entity.AllNetBehavioursInSyncOrder)
        {
            if (!behaviour.HasSyncableState || (behaviour.SyncTarget & audience) == 0)
                continue;
            foreach (var fragment in TrySerialise(behaviour))
            {
                isFull |= record.Position + fragment.Position > LargestRecord;
                if (isFull)
                {
                    updates.AddState(entity.networkId, behaviour.SyncId, fragment.AsSpan());
                }
                else
                {
                    record.Write(behaviour.SyncId);
                    record.Write(fragment.AsSpan());
                }
                fragment.Release();
            }
        }
        record.Write(EndOfList);

        List<PooledNetworkWriter> TrySerialise(NetworkBehaviour behaviour)
        {
            try
            {
                return behaviour.SerialiseFragments(isInitial: true, audience);
            }
            catch (Exception exception)
            {
                behaviour.Logger.LogException(exception);
                return [];
            }
        }
    }

    private static NetworkSyncTarget AudienceOf(NetworkEntity entity, NetworkConnection connection) =>
        connection == entity.Connection ? NetworkSyncTarget.Owner : NetworkSyncTarget.Others;
}
