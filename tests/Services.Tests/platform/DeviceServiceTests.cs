/// <summary>
/// Tests the services that depend on the device: push tokens, received and local notifications, and
/// attribution. Scripted plugins and platforms take the place of the device and record what is
/// asked of them. Register installs the plugin, connects the client's events to the shared list and
/// starts the registration, so a test drives the plugin and then compares the list with the
/// expected order.
/// </summary>
public sealed class DeviceServiceTests : StorageTest
{
    /// <summary>
    /// Holds new tokens, invalidated tokens and failures in one list, so that their order relative
    /// to each other is checked too.
    /// </summary>
    private readonly List<string> events = [];

    [Theory]
    [InlineData(false, "new FCM a,new FCM b")]
    [InlineData(true, "new ADM a,new ADM b,failed ADM registration failed: 7,gone a,gone b")]
    public void TokensAreReportedOnceEachInTheNextFrame(bool usesAdm, string expected)
    {
        var plugin = new ScriptedNotifications { UsesAdm = usesAdm };
        var client = Register(plugin);

        plugin.IssueToken("a");
        // The repeated token must be reported only once.
        plugin.IssueToken("a");
        plugin.IssueToken("b");
        // Only the ADM case expects this failure and the two invalidations to be reported. With
        // FCM they leave no event.
        plugin.FailRegistration("7");
        plugin.Unregister("a");
        plugin.Unregister("b");
        events.ShouldBeEmpty();
        // Nothing may be reported from within the plugin's calls. A frame of zero length is enough
        // to deliver the events.
        World.Step(0);

        // With ADM both tokens have been withdrawn by now, so the latest token is null. With FCM
        // it stays at "b".
        events.ShouldBe(expected.Split(','));
        (client.LatestDeviceToken?.DeviceToken).ShouldBe(usesAdm ? null : "b");
    }

    [Theory]
    [InlineData(false, "failed Google Play Services not supported on this device")]
    [InlineData(true, "failed ADM is not supported on this device")]
    public void ADeviceWithoutPushReportsIt(bool usesAdm, string expected)
    {
        // The failure is reported during registration, without a frame in between.
        Register(new ScriptedNotifications { UsesAdm = usesAdm, SupportsPush = false });

        events.ShouldBe([expected]);
    }

    [Fact]
    public void ReceivedNotificationsStayUntilTheyAreCleared()
    {
        var plugin = new ScriptedNotifications();
        var client = Register(plugin);

        plugin.Receive(new Dictionary<string, string> { ["type"] = "first" });
        // Reading the notifications doesn't remove them: the first is still there, and in front,
        // after the second arrives.
        client.Notifications.Count().ShouldBe(1);
        plugin.Receive(new Dictionary<string, string> { ["type"] = "second" });
        client.Notifications.Select(data => data["type"]).ShouldBe(["first", "second"]);
        client.ClearNotifications();
        client.Notifications.ShouldBeEmpty();
    }

    [Fact]
    public void ALocalNotificationCarriesItsDisplayOptionsOverItsData()
    {
        var plugin = new ScriptedNotifications();
        var display = new NotificationDisplayAndroid("Title", "Text", "icon", NotificationAndroidDisplayDefaults.Sound)
        {
            Colour = new Color32(255, 0, 0, 255),
        };
        // The data uses the key of the display title on purpose. The display options must win,
        // while other keys such as "type" pass through.
        var data = new Dictionary<string, string> { ["type"] = "challenge", [NotificationDisplayAndroid.ExtraContentTitle] = "Hidden" };

        Register(plugin)
            .RequestLocalNotification(3, DateTime.UnixEpoch.AddSeconds(2), new("Text", null, display, data, NotificationPriority.High));

        // The notification is stored under its id 3, and two seconds after the Unix epoch are 2000
        // milliseconds.
        var (timeMs, isHighPriority, extras) = plugin.Scheduled[3];
        (timeMs, isHighPriority).ShouldBe((2000, true));
        extras["type"].ShouldBe("challenge");
        extras[NotificationDisplayAndroid.ExtraContentTitle].ShouldBe("Title");
        // Opaque red is 0xFFFF0000 as ARGB, which read as a signed 32-bit number is -65536.
        extras[NotificationDisplayAndroid.ExtraColour].ShouldBe("-65536");
    }

    [Fact]
    public void AttributionReconnectsOnResumeAndNeverThrowsForItsLibrary()
    {
        var platform = new ScriptedPlatform();
        World.Set<DevicePlatform>(platform);
        var attribution = AttributionIntegration.Instance;

        // Events sent before Connect are dropped, not queued, so this one is missing from the
        // recorded calls.
        attribution.SendEvent("TooEarly");
        attribution.Connect("key");
        attribution.SendEvent("OverallLevelChange", 5);
        // Resuming after a pause connects again without a call from the test, which gives the
        // second "connect".
        World.Application.SetPaused(true);
        World.Application.SetPaused(false);
        // From here on the library throws. SendEvent must swallow that, and "Login" is not
        // recorded.
        platform.AttributionThrows = true;
        attribution.SendEvent("Login");

        platform.AttributionCalls.ShouldBe(["connect", "OverallLevelChange 5", "connect"]);
        // Unlike SendEvent, Connect does throw to its caller here. It comes after the list is
        // compared, so it can't affect it.
        Should.Throw<InvalidOperationException>(() => attribution.Connect("key"));
    }

    /// <summary>
    /// The platform must be set before the client is used, and the handlers attached before
    /// registering, because a device without push reports its failure during that call.
    /// </summary>
    private NotificationsClient Register(ScriptedNotifications plugin)
    {
        World.Set<DevicePlatform>(new ScriptedPlatform { NotificationPlugin = plugin });
        var client = NotificationsClient.Instance;
        client.OnNewDeviceTokenReceived += recipient => events.Add($"new {recipient.Platform} {recipient.DeviceToken}");
        client.OnDeviceTokenInvalidated += recipient => events.Add($"gone {recipient.DeviceToken}");
        client.RegisterForNotifications(
            includeAlerts: true,
            includeBadge: true,
            includeSound: true,
            registerForRemoteNotifications: true,
            message => events.Add($"failed {message}")
        );
        return client;
    }
}
