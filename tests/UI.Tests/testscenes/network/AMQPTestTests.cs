/*
 * Runs the message timing test against an in-memory broker and checks that every logged time is
 * exactly one frame of 0.25 s, also after the message numbers have returned to 0.
 */
using Tarvel.Infrastructure;

public sealed class AMQPTestTests
{
    [Fact]
    public void TimesStayRightWhenTheNumbersWrapAround()
    {
        const double FrameSeconds = 0.25;
        using var world = new World();
        using var current = world.Enter();
        List<string> lines = [];
        world.Log.Written += (_, text, _) => lines.Add(text);
        var broker = new MemoryBroker();
        broker.Install(world);
        AMQPTest.Start(new BrokerEndpoint());

        for (var frame = 0; frame < 270 / FrameSeconds; frame++)
            world.Step(FrameSeconds);
        // An empty message must add no line of another form, since every line has to end in the
        // frame's time.
        broker.Publish(broker.Queues.Single(), []).ShouldBeTrue();
        world.Step(FrameSeconds);

        lines.Count.ShouldBeGreaterThan(260);
        lines.Count(static line => line.StartsWith("Time taken for 0 ")).ShouldBe(2);
        lines.ShouldAllBe(static line => line.EndsWith(" 00:00:00.2500000"));
    }
}
