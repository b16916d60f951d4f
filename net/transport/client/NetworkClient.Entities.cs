using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <content>What the server sends, and the copies of its entities.</content>
public sealed partial class NetworkClient
{
    private const int EndOfList = -1;

    private readonly Dictionary<int, NetworkEntity> knownEntities = [];

    /// <summary>The player's own entity, or null.</summary>
    public NetworkEntity? PlayerNetworkEntity
    {
        get => field is { IsDestroyed: false } ? field : null;
        private set;
    }

    public bool TryGetNetworkEntityById(int networkId, [NotNullWhen(true)] out NetworkEntity? entity) =>
        knownEntities.TryGetValue(networkId, out entity);

    /// <summary>Returns the components of a type on all known entities except the player's own.</summary>
    public IEnumerable<T> GetNetworkEntitiesOfType<T>()
        where T : class
    {
        foreach (var entity in knownEntities.Values.ToArray())
            if (!entity.IsDestroyed && entity != PlayerNetworkEntity && entity.Object.Get<T>() is { } component)
                yield return component;
    }

    public void HandleDataEvent(int connectionId, int channelId, byte[] data, int dataSize)
    {
        if (ServerConnection is not { } connection)
        {
            logger.LogError($"({ClientId}): Received data event for missing connection");
        }
        else if (connectionId != connection.ConnectionId)
        {
            logger.LogError(
                $"({ClientId}): Received data event for mismatched connection {connectionId} expected {connection.ConnectionId}"
            );
        }
        else if (channelId != unencryptedChannelId)
        {
            logger.LogError($"({ClientId}): Received data event for mismatched channelId {channelId} expected {unencryptedChannelId}");
        }
        else
        {
            connection.RecordMessageReceived(dataSize);
            Dispatch(connection, new NetworkReader(data, dataSize) { NetworkEntityContext = this });
        }
    }

    private void Dispatch(NetworkConnection connection, NetworkReader reader)
    {
        var type = (NetworkInternal.InternalMessageType)reader.ReadByte();
        logger.Log($"({ClientId}): Received data of type {type}");
        switch (type)
        {
            case NetworkInternal.InternalMessageType.LoginReply:
                logger.Log($"({ClientId}): Received login reply");
                onLoginResult?.Invoke(reader);
                break;
            case NetworkInternal.InternalMessageType.CreatePlayer:
                CreatePlayer(connection, reader);
                break;
            case NetworkInternal.InternalMessageType.CreateNetworkEntity:
                while (reader.ReadInt32() is var id and not EndOfList)
                    CreateEntity(connection, id, reader);
                break;
            case NetworkInternal.InternalMessageType.UpdateNetworkEntity:
                UpdateEntities(reader);
                break;
            case NetworkInternal.InternalMessageType.DestroyNetworkEntity:
                while (reader.ReadInt32() is var id and not EndOfList)
                    DestroyEntity(id);
                break;
            case NetworkInternal.InternalMessageType.RPC:
                connection.HandleRPC(reader);
                break;
            case NetworkInternal.InternalMessageType.RPCReply:
                connection.HandleRPCReply(reader);
                break;
            case NetworkInternal.InternalMessageType.GameMessage:
                connection.HandleMessage(new NetworkMessage(reader, connection.SendMessageReply));
                break;
            case NetworkInternal.InternalMessageType.GameMessageReply:
                connection.HandleMessage(new NetworkMessage(reader, null));
                break;
        }
    }

    private void CreatePlayer(NetworkConnection connection, NetworkReader reader)
    {
        logger.Log($"({ClientId}): Creating client user for connection {ConnectionId}");
        var player = (playerPrefab ?? throw new InvalidOperationException("The client has no template for its player")).Instantiate(Object);
        player.Name = $"ClientUser{ConnectionId}";
        var entity = player.Get<NetworkEntity>()!;
        entity.networkId = reader.ReadInt32();
        entity.Authority = NetworkAuthority.Client;
        connection.LinkGameObject(entity);
        Initialise(entity);
        try
        {
            ReadStates(entity, reader);
        }
        catch (Exception exception)
        {
            // A player with half its state can still leave or update; one without an entity could do nothing.
            logger.LogException(exception);
        }
        knownEntities.Add(entity.networkId, entity);
        PlayerNetworkEntity = entity;
        logger.Raise(OnPlayerCreated, entity);
    }

    private void CreateEntity(NetworkConnection connection, int networkId, NetworkReader reader)
    {
        var parentId = reader.ReadInt32();
        var typeId = reader.ReadString();
        if (!registeredPrefabs.TryGetValue(typeId, out var template))
            throw new InvalidDataException(
                $"({ClientId}): Received spawn message for network id {networkId} of type {typeId}, but no prefab is registered for this type"
            );
        logger.Log($"({ClientId}): Received spawn message for network id {networkId} of type {typeId}");

        var parent = knownEntities.GetValueOrDefault(parentId);
        var copy = template.Instantiate(parent?.Object ?? Object);
        copy.Name = $"{template.Name}{ConnectionId}";
        var entity = copy.Get<NetworkEntity>()!;
        entity.networkId = networkId;
        entity.Connection = connection;
        entity.parentEntity = parent;
        entity.Authority = parent?.Authority ?? NetworkAuthority.Server;
        Initialise(entity);
        try
        {
            ReadStates(entity, reader);
        }
        catch
        {
            copy.DestroyNow();
            throw;
        }
        knownEntities.Add(networkId, entity);
        logger.Raise(OnOtherEntityCreated, entity);
    }

    private void UpdateEntities(NetworkReader reader)
    {
        try
        {
            while (reader.ReadInt32() is var id and not EndOfList)
            {
                if (!knownEntities.TryGetValue(id, out var entity))
                    throw new InvalidDataException($"({ClientId}): Received an update of the unknown entity {id}");
                ReadStates(entity, reader);
            }
        }
        catch (Exception exception)
        {
            // The rest of the message is lost, so the local copies are out of date. A new connection starts clean.
            logger.LogException(exception);
            Disconnect(DisconnectReason.PROTOCOL_ERROR);
        }
    }

    private void DestroyEntity(int networkId)
    {
        if (!knownEntities.Remove(networkId, out var entity))
            return;
        logger.Raise(OnOtherEntityDestroyed, entity);
        entity.Object.DestroyNow();
    }

    private static void ReadStates(NetworkEntity entity, NetworkReader reader)
    {
        while (reader.ReadInt32() is var syncId and not EndOfList)
        {
            // States have no length prefix, so nothing after an unknown one can be read.
            if (!entity.TryGetNetworkBehaviour(syncId, out var behaviour))
                throw new InvalidDataException($"Failed to find client NetworkBehaviour with id {syncId}");
            behaviour.DeserialiseAll(reader);
        }
    }

    private static void Initialise(NetworkEntity entity)
    {
        foreach (var behaviour in entity.AllNetBehavioursInSyncOrder.ToArray())
        {
            try
            {
                behaviour.Initialise();
            }
            catch (Exception exception)
            {
                behaviour.Logger.LogException(exception);
            }
        }
    }
}
