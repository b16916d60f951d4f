using Newtonsoft.Json.Linq;

namespace Tarvel.Infrastructure;

/// <summary>An event that was left for a player, for example a referral.</summary>
/// <param name="timestamp">When it was stored, in Unix milliseconds.</param>
/// <param name="messageType">Selects the handler.</param>
/// <param name="uuid">Identifies an event that is fetched more than once.</param>
public readonly record struct AccountEventMessage(long timestamp, string messageType, JObject? messageBody, string uuid)
{
    /// <summary>Reads an element of the result of "retrieveEventList". Throws if it is incomplete.</summary>
    public static AccountEventMessage FromJson(JToken json)
    {
        var message = json["message"] ?? throw new InvalidDataException("The event has no message");
        var uuid = (string?)json["uuid"] ?? throw new InvalidDataException("The event has no uuid");
        return new AccountEventMessage((long)json["timestamp"]!, (string?)message["type"] ?? "", message["body"] as JObject, uuid);
    }

    public JObject ToJson() =>
        new()
        {
            ["timestamp"] = timestamp,
            ["message"] = new JObject { ["type"] = messageType, ["body"] = messageBody },
            ["uuid"] = uuid,
        };
}
