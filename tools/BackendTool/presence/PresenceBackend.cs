using Newtonsoft.Json;

/// <summary>Passes presence and presence messages between game servers.</summary>
/// <remarks>
/// Logins and logouts are stored, other changes only kept in memory. So after a restart it can still tell the followers
/// about a player who left while it was down, and when an offline player was last seen.
/// </remarks>
public sealed class PresenceBackend() : BackendService(NetworkServiceType.PRESENCE)
{
    private const string TableName = "Presence";

    /// <summary>Keeps a notification below the size limit of a message, even if every player has full lists.</summary>
    private const int MaxEntitiesPerNotification = 100;

    /// <summary>The online entities that a server has published since this process started.</summary>
    private readonly Dictionary<(string Type, string Id), PresenceRecord> online = [];

    private readonly Dictionary<(string Type, string Id), HashSet<long>> followers = [];

    public override bool UsesMock => false;

    /// <summary>The number of entities that any server follows.</summary>
    public int FollowedCount => followers.Count;

    public int OnlineCount => online.Count;

    private static DocStoreTable<PresenceRecord> Table =>
        DocStoreProvider.Instance.GetOrCreateDatabase("presence", InitialiseLocalDb).Table<PresenceRecord>(TableName);

    protected override void MapMethods()
    {
        Notification("updatePresence", version: 1, (RpcCall call) => Publish(call.InstanceId, call.Parameters));
        Notification("clearPresence", version: 1, Clear);
        Notification("subscribe", version: 1, Subscribe);
        Notification("unsubscribe", version: 1, Unsubscribe);
        Notification("updatePresenceForServer", version: 1, ReplaceEntitiesOfServer);
        Request("sendMessage", version: 1, SendMessage);

        // Notifications are lost while the link to a server is down.
        Backend.Servers.Connected += server => SendAllFollowed(server.InstanceId);
    }

    /// <summary>A server subscribes again after it connects, and what it unsubscribed meanwhile never arrives.</summary>
    protected override void OnServerConnectionChanged(long instanceId)
    {
        foreach (var key in FollowedBy(instanceId))
            RemoveFollower(key, instanceId);
    }

    private static void InitialiseLocalDb(DocStoreSchema schema)
    {
        schema.EnsureTable<PresenceRecord>(TableName, nameof(PresenceRecord.type), nameof(PresenceRecord.id));
        schema.EnsureIndex(TableName, isUnique: false, nameof(PresenceRecord.hostInstanceId), nameof(PresenceRecord.isOnline));
    }

    private PresenceRecord? Find(string type, string id) => online.GetValueOrDefault((type, id)) ?? Table.Get(type, id);

    private void Publish(long instanceId, JToken entity)
    {
        var record = new PresenceRecord
        {
            type = (string)entity["type"]!,
            id = (string)entity["id"]!,
            propertiesJson = entity["properties"]!.ToString(Formatting.None),
            creationTimeMs = (long)entity["entityCreationTime"]!,
            updateNumber = (int)entity["presenceUpdateNumber"]!,
            isOnline = true,
            hostInstanceId = instanceId,
        };
        var previous = Find(record.type, record.id);
        if (previous is not null && !previous.IsOlderThan(record.creationTimeMs, record.updateNumber))
            return;

        if (previous is not { isOnline: true } || previous.creationTimeMs != record.creationTimeMs)
            Table.Replace(record);
        online[(record.type, record.id)] = record;
        NotifyFollowers(record);
    }

    private void Clear(string type, string id, long entityCreationTime, int presenceUpdateNumber)
    {
        if (Find(type, id) is not { } record || !record.IsOlderThan(entityCreationTime, presenceUpdateNumber))
            return;

        record.creationTimeMs = entityCreationTime;
        record.updateNumber = presenceUpdateNumber;
        record.isOnline = false;
        Table.Replace(record);
        online.Remove((type, id));
        NotifyFollowers(record);
    }

    private void ReplaceEntitiesOfServer(RpcCall call, JArray presences)
    {
        foreach (var entity in presences)
            Publish(call.InstanceId, entity);

        var hosted = presences.Select(static entity => ((string?)entity["type"], (string?)entity["id"])).ToHashSet();
        var stored = Table.Where((nameof(PresenceRecord.hostInstanceId), call.InstanceId), (nameof(PresenceRecord.isOnline), true));

        // The entity's own last number was lost with its clear, and followers accept only a higher one than they have.
        foreach (var record in stored.Where(record => !hosted.Contains((record.type, record.id))))
            Clear(record.type, record.id, record.creationTimeMs, presenceUpdateNumber: int.MaxValue);
    }

    private void Subscribe(RpcCall call, string type, List<string> ids)
    {
        foreach (var id in ids)
            followers.GetOrCreate((type, id)).Add(call.InstanceId);
        SendCurrent(call.InstanceId, type, ids);
    }

    private void Unsubscribe(RpcCall call, string type, List<string> ids)
    {
        foreach (var id in ids)
            RemoveFollower((type, id), call.InstanceId);
    }

    private void SendMessage(RpcCall call, string type, string id, JObject message)
    {
        var failure = PresenceJson.CreateReply(success: false, payload: null);
        if (!online.TryGetValue((type, id), out var record) || Backend.Servers.Find(record.hostInstanceId) is not { } server)
        {
            call.Reply(failure);
            return;
        }
        server.Request(
            "messagePresence",
            version: 1,
            PresenceJson.CreateMessage(type, id, message),
            (_, result) => call.Reply(result ?? failure)
        );
    }

    private List<(string Type, string Id)> FollowedBy(long instanceId) =>
        [.. followers.Where(pair => pair.Value.Contains(instanceId)).Select(static pair => pair.Key)];

    private void RemoveFollower((string Type, string Id) key, long instanceId)
    {
        if (followers.TryGetValue(key, out var servers) && servers.Remove(instanceId) && servers.Count == 0)
            followers.Remove(key);
    }

    private void SendAllFollowed(long instanceId)
    {
        foreach (var ids in FollowedBy(instanceId).GroupBy(static key => key.Type, static key => key.Id))
            SendCurrent(instanceId, ids.Key, ids);
    }

    private void SendCurrent(long instanceId, string type, IEnumerable<string> ids)
    {
        foreach (var records in ids.Select(id => Find(type, id)).OfType<PresenceRecord>().Chunk(MaxEntitiesPerNotification))
            Backend.Servers.Find(instanceId)?.Notify("updatePresence", version: 1, CreateUpdate(type, records));
    }

    private void NotifyFollowers(PresenceRecord record)
    {
        if (!followers.TryGetValue((record.type, record.id), out var instanceIds))
            return;
        var update = CreateUpdate(record.type, [record]);
        foreach (var instanceId in instanceIds)
            Backend.Servers.Find(instanceId)?.Notify("updatePresence", version: 1, update);
    }

    private JObject CreateUpdate(string type, PresenceRecord[] records)
    {
        var entries = new JObject();
        foreach (var record in records)
        {
            // A stored record may be out of date, so it counts as offline until its server has published it again.
            long? host = online.ContainsKey((type, record.id)) ? record.hostInstanceId : null;
            entries[record.id] = PresenceJson.CreateEntry(
                Json.ParseObject(record.propertiesJson),
                record.updateNumber,
                record.creationTimeMs,
                host
            );
        }
        return PresenceJson.CreateUpdate(type, entries);
    }
}
