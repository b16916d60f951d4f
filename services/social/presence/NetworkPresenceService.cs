using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The client of the backend's presence service. Notifications are dropped while the link is down.</summary>
public sealed class NetworkPresenceService(GameId gameId) : NetworkServiceConnection, PresenceService
{
    private const uint MessageTimeoutSeconds = 5;

    private static readonly Logger logger = Logging.GetLogger(typeof(NetworkPresenceService));

    public void UpdatePresenceStatus(string type, string id, JObject properties, DateTime entityCreationTime, int presenceUpdateNumber) =>
        Send("updatePresence", DescribeEntity(type, id, properties, entityCreationTime, presenceUpdateNumber));

    public void ClearPresence(string type, string id, DateTime entityCreationTime, int presenceUpdateNumber) =>
        Send("clearPresence", DescribeEntity(type, id, properties: null, entityCreationTime, presenceUpdateNumber));

    public void SubscribeForPresenceUpdates(string type, IEnumerable<string> ids) =>
        Send("subscribe", new JObject { ["type"] = type, ["ids"] = new JArray(ids) });

    public void UnsubscribeForPresenceUpdates(string type, IEnumerable<string> ids) =>
        Send("unsubscribe", new JObject { ["type"] = type, ["ids"] = new JArray(ids) });

    public void SendMessageToPresence(string type, string id, JObject message, PresenceMessageReply onComplete)
    {
        var request = new RpcRequest("sendMessage", Version: 1, WithGameId(PresenceJson.CreateMessage(type, id, message)))
        {
            TimeoutSeconds = MessageTimeoutSeconds,
            DescribeError = error => $"Error sending message to presence {type} : {id}. Code: {error.code}, message: {error.message}",
        };
        Request(request, PresenceJson.ReadReply, static _ => (false, null), reply => onComplete(reply.Success, reply.Payload));
    }

    public void UpdatePresenceStatusForServer(List<HostedEntityPresence> presences)
    {
        if (!IsConnected)
        {
            logger.LogError("Tried to send presence state for server when not connected");
            return;
        }

        var entities = new JArray();
        foreach (var presence in presences)
        {
            presence.UpdatePresenceSystem(
                (type, id, properties, creationTime, number) => entities.Add(DescribeEntity(type, id, properties, creationTime, number))
            );
        }
        Send("updatePresenceForServer", new JObject { ["presences"] = entities, ["stateTime"] = DateTimeExt.UnixTimeMS() });
    }

    private static JObject DescribeEntity(string type, string id, JObject? properties, DateTime creationTime, int updateNumber)
    {
        var entity = new JObject { ["type"] = type, ["id"] = id };
        if (properties is not null)
            entity["properties"] = properties;
        entity["entityCreationTime"] = creationTime.ToTimestampMS();
        entity["presenceUpdateNumber"] = updateNumber;
        return entity;
    }

    private void Send(string method, JObject parameters) => Notify(method, version: 1, WithGameId(parameters));

    private JObject WithGameId(JObject parameters)
    {
        parameters.AddFirst(new JProperty("gameId", (int)gameId));
        return parameters;
    }
}
