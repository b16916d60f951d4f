using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>Answers a presence message. A message that was not delivered or not answered gives (false, null).</summary>
public delegate void PresenceMessageReply(bool success, JToken? payload);

/// <summary>
/// Publishes the entities of this server, follows those of any server, and passes messages to them. Features use
/// <see cref="HostedEntityPresence"/> and <see cref="PresenceNotifier"/> instead, which repeat what a broken link loses.
/// </summary>
/// <remarks>An entity's type is the group of its <see cref="ProfileId"/>, and its id the entry id.</remarks>
public interface PresenceService : ServiceConnection
{
    void UpdatePresenceStatus(string type, string id, JObject properties, DateTime entityCreationTime, int presenceUpdateNumber);

    /// <summary>Marks an entity as offline. Its last properties stay readable.</summary>
    void ClearPresence(string type, string id, DateTime entityCreationTime, int presenceUpdateNumber);

    /// <summary>The service answers with the notification "updatePresence": now for what it knows, and then at every change.</summary>
    void SubscribeForPresenceUpdates(string type, IEnumerable<string> ids);

    void UnsubscribeForPresenceUpdates(string type, IEnumerable<string> ids);

    void SendMessageToPresence(string type, string id, JObject message, PresenceMessageReply onComplete);

    /// <summary>Publishes all entities of this server. Those that are missing from the list become offline.</summary>
    void UpdatePresenceStatusForServer(List<HostedEntityPresence> presences);
}
