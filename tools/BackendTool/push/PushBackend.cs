/// <summary>Keeps the devices of each topic. It reaches no real push network: a notification ends at <see cref="Delivered"/>.</summary>
public sealed class PushBackend() : BackendService(NetworkServiceType.PUSH_NOTIFICATIONS_SENDER)
{
    private const int Version = NetworkPushNotificationService.Version;
    private const string TableName = "Subscriptions";

    private static readonly Logger logger = Logging.GetLogger(typeof(PushBackend));

    private DocStoreTable<Subscription> subscriptions;

    /// <summary>Raised with a device's token and the data that its notification plug-in would report.</summary>
    public event Action<string, IReadOnlyDictionary<string, string>>? Delivered;

    public override bool UsesMock => false;

    protected override void MapMethods()
    {
        subscriptions = DocStoreProvider
            .Instance.GetOrCreateDatabase(
                "push",
                static schema => schema.EnsureTable<Subscription>(TableName, nameof(Subscription.topic), nameof(Subscription.deviceToken))
            )
            .Table<Subscription>(TableName);
        Request("subscribeToTopic", Version, Subscribe);
        Request("unsubscribeFromTopic", Version, Unsubscribe);
        Request("sendNotificationToDevice", Version, SendToDevice);
        Request("sendNotificationToTopic", Version, SendToTopic);
    }

    private static JObject CreateResult(bool success) => new() { ["success"] = success };

    private JObject Subscribe(string topic, string platform, string deviceToken) =>
        CreateResult(
            subscriptions.Replace(
                new Subscription
                {
                    topic = topic,
                    platform = platform,
                    deviceToken = deviceToken,
                }
            )
        );

    private JObject Unsubscribe(string topic, string deviceToken)
    {
        subscriptions.Delete(topic, deviceToken);
        return CreateResult(success: true);
    }

    private JObject SendToDevice(RpcCall call, string? platform, string deviceToken) =>
        CreateResult(platform is not null && TryDeliver(deviceToken, call.Parameters[platform]));

    /// <summary>Fails if it reaches no device, so that nobody waits for a friend who cannot know of the challenge.</summary>
    private JObject SendToTopic(RpcCall call, string topic)
    {
        var devices = subscriptions.Where((nameof(Subscription.topic), topic));
        var reachedCount = devices.Count(device => TryDeliver(device.deviceToken, call.Parameters[device.platform]?["data"]));
        logger.Log($"A notification to {topic} reached {reachedCount} devices");
        return CreateResult(reachedCount > 0);
    }

    private bool TryDeliver(string deviceToken, JToken? payload)
    {
        if (payload is not JObject root)
            return false;

        // Android's data is nested. Apple's lies beside the "aps" object.
        var members = (root["data"] as JObject ?? root).Properties().Where(static member => member.Value.Type == JTokenType.String);
        Delivered?.Invoke(deviceToken, members.ToDictionary(static member => member.Name, static member => (string)member.Value!));
        return true;
    }

    private sealed class Subscription
    {
        public string topic = "";
        public string deviceToken = "";
        public string platform = "";
    }
}
