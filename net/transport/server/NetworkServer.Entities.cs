using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <content>The entity table: spawning, visibility and destruction.</content>
public sealed partial class NetworkServer
{
    private const int NoParent = -1;
    private const int EndOfList = -1;

    private readonly OrderedNetworkWrapperCollection networkEntities = [];
    private int nextNetworkId;

    /// <summary>Changes whenever a connection may have gained or lost its player.</summary>
    internal int PlayersVersion { get; private set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<NetworkEntityWrapper> NetEntities => networkEntities;

    public bool TryGetNetworkEntityById(int networkId, [NotNullWhen(true)] out NetworkEntity? entity)
    {
        entity =
            networkEntities.TryGetValue(networkId, out var wrapper) && !wrapper.networkEntity.IsDestroyed ? wrapper.networkEntity : null;
        return entity is not null;
    }

    public IEnumerable<T> GetNetworkEntitiesOfType<T>()
        where T : class
    {
        // Iterate over a copy: a call may drop an entity's connection, which removes it from the table.
        foreach (var wrapper in networkEntities.ToArray())
            if (!wrapper.networkEntity.IsDestroyed && wrapper.networkEntity.Object.Get<T>() is { } component)
                yield return component;
    }

    public void RunOnNetworkBehaviour<T>(Action<T> action)
        where T : class
    {
        foreach (var component in GetNetworkEntitiesOfType<T>())
            action(component);
    }

    /// <summary>
    /// Creates a player's entity and sends it. Returns null if the initialiser fails or the connection refuses it. If the
    /// connection has closed meanwhile, the entity lives until the end of the frame, so that the caller can still save from it.
    /// </summary>
    /// <param name="initialiser">Sets the first state, before anyone receives it.</param>
    public NetworkEntity? CreateNetworkEntityForPlayer(NetworkConnection connection, Action<NetworkEntity>? initialiser)
    {
        var player = (userPrefab ?? throw new InvalidOperationException("The server has no template for players")).Instantiate(
            userContainer ?? Object
        );
        player.Name = $"ServerUser{connection.ConnectionId}";
        var entity = player.Get<NetworkEntity>()!;
        AssignId(entity, NetworkAuthority.Client);
        EnsureVisible(entity);
        if (!TryInitialise(entity, initialiser))
        {
            player.DestroyNow();
            return null;
        }

        connection.LinkGameObject(entity);
        PlayersVersion++;
        if (!connection.IsConnected)
        {
            player.Destroy();
            return entity;
        }

        // Each step may drop the connection, and that destroys the player.
        MarkLoggedIn(connection);
        SendPlayer(connection, entity);
        if (connection.IsConnected)
            logger.Raise(OnPlayerCreated, entity);
        if (connection.IsConnected)
            SendOtherEntities(connection);
        if (!connection.IsConnected)
            return null;
        var wrapper = AddToTable(entity);
        wrapper.networkVisibility.Add(connection);
        if (!wrapper.IsPrivatePlayer)
            SendToNewObservers(wrapper);
        entity.BufferRPCs = false;
        return connection.IsConnected ? entity : null;
    }

    /// <summary>Makes an entity that belongs to the server.</summary>
    public NetworkEntity? NetworkSpawnFromPrefab(Template template, Action<NetworkEntity>? initialiser = null) =>
        NetworkSpawn(template.Instantiate(serverAuthorityEntityContainer ?? Object), initialiser);

    /// <summary>
    /// Spawns an existing object as an entity of the server. Returns null, and keeps the object, if the initialiser
    /// fails.
    /// </summary>
    public NetworkEntity? NetworkSpawn(SceneObject networkObject, Action<NetworkEntity>? initialiser = null)
    {
        if (networkObject.Get<NetworkEntity>() is not { } entity)
            throw new InvalidOperationException("Tried to network spawn non-network object");
        AssignId(entity, NetworkAuthority.Server);
        EnsureVisible(entity);
        var wrapper = AddToTable(entity);
        if (!TryInitialise(entity, initialiser))
        {
            RemoveFromTable(entity);
            entity.DestroyNow();
            return null;
        }
        CommitChanges(entity);
        SendToNewObservers(wrapper);
        return entity;
    }

    /// <summary>Spawns a child entity for all observers of its parent.</summary>
    public NetworkEntity? AddChildNetworkEntity(Template template, NetworkEntity parent, Action<NetworkEntity>? initialiser = null)
    {
        var child = template.Instantiate(parent.Object);
        child.Name = template.Name + parent.Connection?.ConnectionId;
        var entity = child.Get<NetworkEntity>()!;
        entity.parentEntity = parent;
        AssignId(entity, NetworkAuthority.Client);
        if (!TryInitialise(entity, initialiser))
        {
            child.DestroyNow();
            return null;
        }
        CommitChanges(entity);
        var wrapper = AddToTable(entity);

        // Send the parent's changes first, because the child may refer to them.
        var pass = new SyncPass();
        SendChangesNow(parent, pass);
        pass.Commit();
        SendToNewObservers(wrapper);
        pass.Finish();
        return entity.IsDestroyed ? null : entity;
    }

    /// <summary>Destroys an object here and on all clients, the entities below it first.</summary>
    public void NetworkDestroy(SceneObject networkObject)
    {
        if (networkObject.Get<NetworkEntity>() is not { } entity)
            throw new InvalidOperationException("Tried to network destroy non-network object");
        foreach (
            var below in networkObject
                .Children.SelectMany(child => child.GetAllInChildren<NetworkEntity>(includeInactive: true))
                .Reverse()
                .ToArray()
        )
            DestroyWithoutChildren(below);
        DestroyWithoutChildren(entity);
    }

    private void SendChangesNow(NetworkEntity entity, SyncPass pass)
    {
        using var changes = new EntityChanges(entity);
        foreach (var connection in currentConnectionsOrdered)
        {
            if (entity.GetVisibilityChecker()?.IsVisibleTo(connection) != true)
                continue;
            using var updates = new RecordBatch(NetworkInternal.InternalMessageType.UpdateNetworkEntity);
            if (!changes.TryAddTo(updates, AudienceOf(entity, connection)))
                pass.LostConnections.Add(connection, DisconnectReason.PROTOCOL_ERROR);
            else if (!updates.IsEmpty && !updates.TrySendTo(connection))
                pass.LostConnections.Add(connection, DisconnectReason.OUTGOING_QUEUE_FULL);
        }
        pass.AddSent(changes);
    }

    private void DestroyWithoutChildren(NetworkEntity entity)
    {
        if (entity.IsDestroyed)
            return;
        var isUnseen =
            networkEntities.TryGetValue(entity.networkId, out var wrapper)
            && wrapper.IsPrivatePlayer
            && !currentConnections.ContainsKey(entity.Connection!.ConnectionId);
        RemoveFromTable(entity);
        if (!isUnseen && entity.GetVisibilityChecker() is { } checker)
            foreach (var connection in currentConnectionsOrdered)
                if (checker.IsVisibleTo(connection))
                    connection.GetEntityBatch(NetworkInternal.InternalMessageType.DestroyNetworkEntity).Add(entity.networkId);
        entity.Object.DestroyNow();
    }

    private NetworkEntityWrapper AddToTable(NetworkEntity entity)
    {
        var wrapper = new NetworkEntityWrapper(entity);
        networkEntities.Add(wrapper);
        return wrapper;
    }

    private void RemoveFromTable(NetworkEntity entity)
    {
        networkEntities.Remove(entity.networkId);
        PlayersVersion++;
    }

    private void AssignId(NetworkEntity entity, NetworkAuthority authority)
    {
        entity.Authority = authority;
        entity.networkId = ++nextNetworkId;
        entity.defaultRebuildObserverFrequency = defaultRebuildObserverFrequency;
    }

    private static void EnsureVisible(NetworkEntity entity)
    {
        if (entity.GetVisibilityChecker() is null)
            entity.Object.Add<NetworkVisibleToAll>();
    }

    private static bool TryInitialise(NetworkEntity entity, Action<NetworkEntity>? initialiser)
    {
        try
        {
            foreach (var behaviour in entity.AllNetBehavioursInSyncOrder.ToArray())
                behaviour.Initialise();
            initialiser?.Invoke(entity);
            return true;
        }
        catch (Exception exception)
        {
            logger.LogException(exception);
            return false;
        }
    }

    /// <summary>Commits an entity's changes. Call it before the first full state is sent, which holds only committed changes.</summary>
    private static void CommitChanges(NetworkEntity entity)
    {
        foreach (var behaviour in entity.AllNetBehavioursInSyncOrder.ToArray())
            if (behaviour.HasSyncableState)
                behaviour.IsDirty = false;
    }

    private static void SendPlayer(NetworkConnection connection, NetworkEntity entity)
    {
        CommitChanges(entity);
        using var rest = new RecordBatch(NetworkInternal.InternalMessageType.UpdateNetworkEntity);
        using var message = PooledNetworkWriter.Get(NetworkInternal.InternalMessageType.CreatePlayer);
        message.Write(entity.networkId);
        WriteWholeState(entity, NetworkSyncTarget.Owner, message, rest);
        if (connection.SendOrDrop(message) && !rest.IsEmpty)
            SendOrDrop(rest, connection);
    }

    /// <summary>Sends a new player all visible entities, except those that were already sent during the login.</summary>
    private void SendOtherEntities(NetworkConnection connection)
    {
        using var creations = new RecordBatch(NetworkInternal.InternalMessageType.CreateNetworkEntity);
        using var rest = new RecordBatch(NetworkInternal.InternalMessageType.UpdateNetworkEntity);
        foreach (var wrapper in networkEntities.Shared)
        {
            if (wrapper.networkEntity.GetVisibilityChecker()?.IsVisibleTo(connection) != true || !wrapper.networkVisibility.Add(connection))
                continue;
            AddCreation(wrapper.networkEntity, creations, rest);
        }
        if (SendOrDrop(creations, connection) && !rest.IsEmpty)
            SendOrDrop(rest, connection);
    }

    /// <summary>Sends a new entity to all observers that do not have it yet.</summary>
    private void SendToNewObservers(NetworkEntityWrapper wrapper)
    {
        var entity = wrapper.networkEntity;
        var observers = wrapper.networkVisibility;
        foreach (var audience in (NetworkSyncTarget[])[NetworkSyncTarget.Owner, NetworkSyncTarget.Others])
        {
            using var creation = PooledNetworkWriter.Get();
            using var rest = new RecordBatch(NetworkInternal.InternalMessageType.UpdateNetworkEntity);
            foreach (var connection in AllConnectionsSafeDisconnect)
            {
                if (
                    observers.Contains(connection)
                    || AudienceOf(entity, connection) != audience
                    || entity.GetVisibilityChecker()?.IsVisibleTo(connection) != true
                )
                    continue;
                if (creation.Position == 0)
                    WriteCreation(entity, audience, creation, rest);
                connection.GetEntityBatch(NetworkInternal.InternalMessageType.CreateNetworkEntity).Add(creation.AsSpan());
                if (rest.IsEmpty || SendOrDrop(rest, connection))
                    observers.Add(connection);
            }
        }
    }

    private static bool SendOrDrop(RecordBatch batch, NetworkConnection connection)
    {
        if (batch.TrySendTo(connection))
            return true;
        connection.Disconnect(DisconnectReason.OUTGOING_QUEUE_FULL);
        return false;
    }
}
