public sealed class NotificationsManagerClientTests
{
    [Fact]
    public void NotificationsWaitForAScreenAndForTheirHandler()
    {
        using var world = new World();
        using var current = world.Enter();
        var device = new ScriptedNotifications();
        world.Set<DevicePlatform>(new ScriptedPlatform { NotificationPlugin = device });
        var manager = NotificationsManagerClient.Instance;
        var handled = new List<string>();
        manager.RegisterNotificationHandler("gift", maxSupportedVersion: 1, data => handled.Add(data["id"]));
        foreach (
            var (id, type, version) in new[] { ("a", "gift", "1"), ("too new", "gift", "2"), ("broken", "gift", "x"), ("b", "news", "1") }
        )
            device.Receive(
                new Dictionary<string, string>
                {
                    ["id"] = id,
                    ["type"] = type,
                    ["version"] = version,
                }
            );

        StepTwice();
        handled.ShouldBeEmpty();
        manager.HasCurrentScreen = static () => true;
        StepTwice();
        handled.ShouldBe(["a"]);
        manager.RegisterNotificationHandler("news", maxSupportedVersion: 1, data => handled.Add(data["id"]));
        StepTwice();

        handled.ShouldBe(["a", "b"]);

        void StepTwice()
        {
            world.Step(0.1);
            world.Step(0.1);
        }
    }
}
