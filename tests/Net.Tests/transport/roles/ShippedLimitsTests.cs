public class ShippedLimitsTests
{
    [Fact]
    public void AFullServerHasRoomForEveryClient()
    {
        using var world = new World();
        using var _ = world.Enter();
        var config = ServerNetworkConfig.Instance;
        while (!config.IsInitialised)
            world.Step(1 / 60.0);
        config.isAvailable.ShouldBeTrue("the shipped file was read");

        // It is shared by all clients. When it is too small, their own queues fill and they are dropped.
        ((int)config.maxSentMessageQueueSize).ShouldBeGreaterThanOrEqualTo(8 * config.maxConnections);
        new PeerLimits().MaxWaitingLogins.ShouldBeGreaterThanOrEqualTo(config.maxConnections);
    }
}
