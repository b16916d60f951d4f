using System.Text;
using Newtonsoft.Json;

namespace Tarvel.Infrastructure;

/// <summary>An analytics event of a game server. It reaches a Kafka topic through the log daemon.</summary>
public sealed class BIMessage(string eventType, string? gameServerVersion, DateTime eventTime, BIMessageStorageType storageType)
{
    private static readonly Logger logger = Logging.GetLogger(typeof(BIMessage));

    public enum Priority
    {
        Low,
        High,
    }

    public string EventType => eventType;

    public string? GameServerVersion => gameServerVersion;

    /// <summary>In UTC.</summary>
    public DateTime EventTime => eventTime;

    public BIMessageStorageType StorageType => storageType;

    public OrderedDictionary<string, object?> EventData { get; } = [];

    public static BIMessage CreateMessage(string eventType, BIMessageStorageType storageType) =>
        new(eventType, ServerSystemConfig.Instance.buildVersion, World.Current.Clock.UtcNow.UtcDateTime, storageType);

    /// <summary>Creates, fills and sends an event. Never throws: a failure loses only this event.</summary>
    public static void SendMessage(
        string eventType,
        Action<BIMessage> fillInMessage,
        BIMessageStorageType storageType = BIMessageStorageType.Permanent,
        Priority priority = Priority.High
    )
    {
        try
        {
            var message = CreateMessage(eventType, storageType);
            fillInMessage(message);
            SendMessage(message, priority);
        }
        catch (Exception exception)
        {
            logger.Log($"Failed to log BI event of type {eventType}\n{exception}");
        }
    }

    /// <summary>Sends an event about one player. Its data starts with "userId" and "os". Never throws.</summary>
    public static void SendUserMessage(
        string eventType,
        SessionComponent sessionComponent,
        Action<BIMessage> fillInMessage,
        BIMessageStorageType storageType = BIMessageStorageType.Permanent,
        Priority priority = Priority.High
    ) =>
        SendMessage(
            eventType,
            message =>
            {
                var device = sessionComponent.SessionData.deviceDetails ?? throw new InvalidOperationException("No device details");
                fillInMessage(message.Add("userId", sessionComponent.profileId.entryId).Add("os", device.OperatingSystem));
            },
            storageType,
            priority
        );

    public static void SendMessage(BIMessage message, Priority priority)
    {
        var config = ServerSystemConfig.Instance;
        var topic = priority == Priority.High ? config.kafkaTopicHighPriorityBI : config.kafkaTopicLowPriorityBI;
        var value = Encoding.UTF8.GetBytes(message.ToJsonObject());
        NetworkServices.Instance.DoryConnection.SendMessage(topic, value);
    }

    /// <summary>Adds a data entry and returns this message. Throws if the key is present.</summary>
    public BIMessage Add<T>(string key, T value)
    {
        EventData.Add(key, value);
        return this;
    }

    /// <summary>The event as compact JSON text.</summary>
    public string ToJsonObject()
    {
        var document = new OrderedDictionary<string, object?>
        {
            ["objectName"] = EventType,
            ["gameVersion"] = GameServerVersion,
            ["storageType"] = StorageType.ToJsonString(),
            ["timestamp"] = EventTime.ToTimestampMS(),
            ["data"] = EventData,
        };
        // A serializer of its own ignores the default settings, which may write 64-bit numbers as strings.
        var text = new StringWriter();
        new JsonSerializer().Serialize(text, document);
        return text.ToString();
    }
}
