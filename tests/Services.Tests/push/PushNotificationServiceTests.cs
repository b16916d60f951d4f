using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

public sealed class PushNotificationServiceTests : ServiceTest<IPushNotificationsService>
{
    private static readonly TimeSpan TimeToLive = TimeSpan.FromSeconds(90.9);

    private static readonly Notification Hello = new(
        "Hello",
        new NotificationDisplayIOS("Hello") { UseDefaultSystemSound = true },
        NotificationDisplayAndroid: null,
        new Dictionary<string, string> { ["type"] = "test" },
        NotificationPriority.High
    );

    private readonly List<string> reachedDevices = [];
    private JObject? lastParameters;

    public PushNotificationServiceTests()
        : base(usesBackend: true)
    {
        Cluster.Backend!.Backend.Get<PushBackend>().Delivered += (token, data) => reachedDevices.Add($"{token} {data["type"]}");
        Cluster.Web.Filter = message =>
        {
            if (message.Text.Contains("sendNotification"))
                lastParameters = (JObject)JObject.Parse(message.Text)["params"]!;
            return true;
        };
    }

    [Theory]
    [InlineData(NotificationClientPlatform.FCM, "GCM", """{"data":{"type":"test"},"collapse_key":"key","priority":"high"}""")]
    [InlineData(NotificationClientPlatform.ADM, "ADM", """{"data":{"type":"test"},"consolidationKey":"key"}""")]
    [InlineData(
        NotificationClientPlatform.APNS,
        "APNS",
        """{"aps":{"sound":"default","content-available":1,"alert":{"body":"Hello"},"priority":10},"type":"test"}"""
    )]
    public void EachNetworkGetsItsOwnPayload(NotificationClientPlatform platform, string key, string payload)
    {
        SendToDevice(platform).ShouldBeTrue();

        lastParameters!
            .Properties()
            .Select(static member => member.Name)
            .ShouldBe(["defaultMessage", "timeToLive", "deviceToken", "applicationName", "platform", key]);
        lastParameters[key]!.ToString(Formatting.None).ShouldBe(payload);
        ((int)lastParameters["timeToLive"]!).ShouldBe(90);
        reachedDevices.ShouldBe(["secret-token test"]);
    }

    [Fact]
    public void ATopicReachesTheSubscribedDevicesThatCanShowIt()
    {
        var tablet = new NotificationRecipient(NotificationClientPlatform.APNS, "tablet");
        Subscribe(tablet).ShouldBeTrue();
        Subscribe(new NotificationRecipient(NotificationClientPlatform.FCM, "phone")).ShouldBeTrue();
        Subscribe(new NotificationRecipient(platform: 0, "toaster")).ShouldBeFalse();

        SendToTopic().ShouldBeTrue();
        Call<bool>(done => Service.UnsubscribeFromTopic(tablet, "news", done.Invoke)).ShouldBeTrue();
        SendToTopic().ShouldBeFalse();

        reachedDevices.ShouldBe(["tablet test"]);
    }

    [Fact]
    public void ARequestThatTimesOutIsLoggedWithoutTheToken()
    {
        Cluster.Web.Filter = static message => !message.Text.Contains("sendNotification");

        SendToDevice(NotificationClientPlatform.FCM).ShouldBeFalse();

        Cluster.Errors.ShouldContain(static error => error.Contains("Error sending notification to device FCM"));
        Cluster.LogLines.ShouldNotContain(static line => line.Contains("secret-token"));
    }

    private bool Subscribe(NotificationRecipient device) => Call<bool>(done => Service.SubscribeToTopic(device, "news", done.Invoke));

    private bool SendToTopic() =>
        Call<bool>(done => Service.SendNotificationToTopic("news", Hello, TimeToLive, collapseKey: null, done.Invoke));

    private bool SendToDevice(NotificationClientPlatform platform) =>
        Call<bool>(done =>
            Service.SendNotificationToDevice(new NotificationRecipient(platform, "secret-token"), Hello, TimeToLive, "key", done.Invoke)
        );
}
