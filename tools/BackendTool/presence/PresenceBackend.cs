using Newtonsoft.Json;

/// <summary>Passes presence and presence messages between game servers.</summary>
/// <remarks>
/// Logins and logouts are stored, other changes only kept in memory. So after a restart it can still tell the followers
/// about a player who left while it was down, and when an offline player was last seen.
/// </remarks>
public sealed class PresenceBackend() : BackendService(NetworkServiceType.PRESENCE)
{
    private const string TableName = "Presence";

    /// <summary>The online entities that a server has published since this process started.</summary>
    private readonly Dictionary<(string Type, string Id), PresenceRecord> online = [];

    private readonly Dictionary<(string Type, string Id), HashSet<long>> followers = [];
    private readonly Dictionary<long, PresenceOutbox> outboxes = [];

    public override bool UsesMock => false;

    /// <summary>The number of entities that any server follows.</summary>
    public int FollowedCount => followers.Count;

    public int OnlineCount => online.Count;

    /// <summary>After a reconnection, a server sends all its players in one message: about 2 KB for each who has 50 friends.</summary>
    protected override int MaxMessageBytes => 32 << 20;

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
        Backend.Servers.Connected += server => FollowedBy(server.InstanceId).ForEach(key => Enqueue(server.InstanceId, key));
    }

    protected override void OnLateUpdate()
    {
        foreach (var (instanceId, outbox) in outboxes)
        {
            if (Backend.Servers.Find(instanceId) is { IsConnected: true } server)
                Send(server, outbox.TakeBatch(Clock.UnscaledTime));
        }
    }

    /// <summary>A server subscribes again after it connects, and what it unsubscribed meanwhile never arrives.</summary>
    protected override void OnServerConnectionChanged(long instanceId)
    {
        foreach (var key in FollowedBy(instanceId))
            RemoveFollower(key, instanceId);
        outboxes.Remove(instanceId);
    }

    private static void InitialiseLocalDb(DocStoreSchema schema)
    {
        schema.EnsureTable<PresenceRecord>(TableName, nameof(PresenceRecord.type), nameof(PresenceRecord.id));
        schema.EnsureIndex(TableName, isUnique: false, nameof(PresenceRecord.hostInstanceId), nameof(PresenceRecord.isOnline));
    }

    private PresenceRecord? Find(string type, string id) => online.GetValueOrDefault((type, id)) ?? Table.Get(type, id);

    private void Publish(long instanceId, JToken entity) =>
        Apply(
            new PresenceRecord
            {
                type = (string)entity["type"]!,
                id = (string)entity["id"]!,
                propertiesJson = entity["properties"]!.ToString(Formatting.None),
                hostCreationTimeMs = (long)entity["entityCreationTime"]!,
                updateNumber = (int)entity["presenceUpdateNumber"]!,
                isOnline = true,
                hostInstanceId = instanceId,
            }
        );

    private void Clear(RpcCall call, string type, string id, long entityCreationTime, int presenceUpdateNumber)
    {
        if (Find(type, id) is not { } last)
            return;
        Apply(
            new PresenceRecord
            {
                type = type,
                id = id,
                propertiesJson = last.propertiesJson,
                hostCreationTimeMs = entityCreationTime,
                updateNumber = presenceUpdateNumber,
                isOnline = false,
                hostInstanceId = call.InstanceId,
            }
        );
    }

    /// <summary>Stores and passes on a presence, unless it is older than the last one.</summary>
    private void Apply(PresenceRecord record)
    {
        var last = Find(record.type, record.id);
        if (last is not null && !IsNewer(record, last))
            return;

        record.creationTimeMs =
            last is null ? record.hostCreationTimeMs
            : last.IsSameLoginAs(record) ? last.creationTimeMs
            : Math.Max(record.hostCreationTimeMs, last.creationTimeMs + 1);
        if (!record.isOnline || last is not { isOnline: true } || last.creationTimeMs != record.creationTimeMs)
            Table.Replace(record);

        if (record.isOnline)
            online[(record.type, record.id)] = record;
        else
            online.Remove((record.type, record.id));
        NotifyFollowers(record);
    }

    /// <summary>
    /// The dates of two servers cannot be compared. But a player's server holds the lock on their profile, so what another one
    /// sends is late.
    /// </summary>
    private bool IsNewer(PresenceRecord record, PresenceRecord last) =>
        record.hostInstanceId == last.hostInstanceId
            ? last.IsOlderThan(record)
            : Backend.Get<LockBackend>().IsProfileLockedBy(record.hostInstanceId, new ProfileId(record.type, record.id));

    private void ReplaceEntitiesOfServer(RpcCall call, JArray presences)
    {
        foreach (var entity in presences)
            Publish(call.InstanceId, entity);

        var hosted = presences.Select(static entity => ((string?)entity["type"], (string?)entity["id"])).ToHashSet();
        var stored = Table.Where((nameof(PresenceRecord.hostInstanceId), call.InstanceId), (nameof(PresenceRecord.isOnline), true));

        // The entity's own last number was lost with its clear, and followers accept only a higher one than they have.
        foreach (var record in stored.Where(record => !hosted.Contains((record.type, record.id))))
            Clear(call, record.type, record.id, record.hostCreationTimeMs, presenceUpdateNumber: int.MaxValue);
    }

    private void Subscribe(RpcCall call, string type, List<string> ids)
    {
        foreach (var id in ids)
        {
            followers.GetOrCreate((type, id)).Add(call.InstanceId);
            Enqueue(call.InstanceId, (type, id));
        }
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

    private void NotifyFollowers(PresenceRecord record)
    {
        var key = (record.type, record.id);
        foreach (var instanceId in followers.GetValueOrDefault(key) ?? [])
            Enqueue(instanceId, key);
    }

    private void Enqueue(long instanceId, (string Type, string Id) key) => outboxes.GetOrCreate(instanceId).Add(key);

    private void Send(GameServerLink server, IReadOnlyList<(string Type, string Id)> keys)
    {
        if (keys.Count == 0)
            return;
        var records = keys.Select(key => Find(key.Type, key.Id)).OfType<PresenceRecord>();
        foreach (var ofType in records.GroupBy(static record => record.type))
            server.Notify("updatePresence", version: 1, CreateUpdate(ofType.Key, ofType));
    }

    private JObject CreateUpdate(string type, IEnumerable<PresenceRecord> records)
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
