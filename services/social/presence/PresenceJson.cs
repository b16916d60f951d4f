using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>The JSON that the presence service sends to game servers, for the mock, the backend and the client alike.</summary>
public static class PresenceJson
{
    /// <summary>Returns one entity's member of the notification "updatePresence".</summary>
    /// <param name="sessionInstanceId">The hosting server's id in discovery, or null if the entity is offline.</param>
    public static JObject CreateEntry(JObject properties, int presenceUpdateNumber, long entityCreationTimeMs, long? sessionInstanceId)
    {
        var entry = new JObject
        {
            ["properties"] = properties.DeepClone(),
            ["presenceUpdateNumber"] = presenceUpdateNumber,
            ["entityCreationTime"] = entityCreationTimeMs,
        };
        if (sessionInstanceId is not null)
            entry["sessionInstanceId"] = sessionInstanceId;
        return entry;
    }

    /// <summary>Returns the parameters of the notification "updatePresence".</summary>
    public static JObject CreateUpdate(string type, JObject entriesById) => new() { ["type"] = type, ["presence"] = entriesById };

    /// <summary>Returns the parameters of the request "messagePresence".</summary>
    public static JObject CreateMessage(string type, string id, JObject message) =>
        new()
        {
            ["type"] = type,
            ["id"] = id,
            ["message"] = message,
        };

    public static JObject CreateReply(bool success, JToken? payload) => new() { ["success"] = success, ["payload"] = payload };

    /// <summary>A JSON null becomes null, so that a reply looks the same whether or not it came from another server.</summary>
    public static (bool Success, JToken? Payload) ReadReply(JToken result) =>
        ((bool?)result["success"] ?? false, result["payload"] is { Type: not JTokenType.Null } payload ? payload : null);
}
