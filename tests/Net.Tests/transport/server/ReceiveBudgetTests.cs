public sealed class ReceiveBudgetTests
{
    private const double FrameSeconds = 1 / 60.0;

    [Fact]
    public void CallsThatOutlastAFrameAreSpreadOverSeveral()
    {
        var wire = new MemoryTransport();
        var target = new SlowTarget();
        using var serverWorld = new World(new Clock(runsByItself: true));
        using var clientWorld = new World();
        serverWorld.AddServer(() => [target], TestNetwork.Port);
        var client = clientWorld.AddClient(() => [new Caller()]);
        serverWorld.Get<NetworkTransport>().Wire = wire;
        clientWorld.Get<NetworkTransport>().Wire = wire;
        Step();
        using (clientWorld.Enter())
            client.Connect("127.0.0.1", TestNetwork.Port, static (_, _) => { });
        Step(frames: 20);

        using (clientWorld.Enter())
            for (var i = 0; i < 3; i++)
                client.PlayerNetworkEntity!.NetworkRPC(nameof(SlowTarget.Work));
        Step(frames: 10);

        target.Frames.Count.ShouldBe(3);
        target.Frames.ShouldBeUnique();

        void Step(int frames = 1)
        {
            for (var i = 0; i < frames; i++)
            {
                clientWorld.Step(FrameSeconds);
                serverWorld.Step(FrameSeconds);
            }
        }
    }

    [NetworkSyncId("Slow")]
    private sealed class SlowTarget : NetworkBehaviour
    {
        public List<long> Frames { get; } = [];

        [NetworkRPC]
        public void Work()
        {
            Frames.Add(Clock.Frame);
            Clock.Sleep(2 * FrameSeconds);
        }
    }

    [NetworkSyncId("Slow")]
    private sealed class Caller : NetworkBehaviour;
}
