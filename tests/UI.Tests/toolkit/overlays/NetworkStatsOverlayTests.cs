public class NetworkStatsOverlayTests
{
    [Fact]
    public void ShowsConnectionPingAndFrameRate()
    {
        using var network = new TestNetwork(() => [], () => []);
        network.Wire.Delay = 0.021;
        var world = network.Connect().World;
        Line(world, network.Step).ShouldBe("\u260D: Connected: 127.0.0.1 Ping: 42ms FPS: 60");
    }

    [Fact]
    public void ShowsWhichNetworkPartIsMissing()
    {
        using var world = new World();
        Line(world, Step).ShouldBe("\u260D: Engine networking disabled FPS: 60");
        using var _ = world.Enter();
        world.Add(new SceneObject { Components = [new NetworkClientFactory()] });
        Line(world, Step).ShouldBe("\u260D: Disconnected FPS: 60");

        void Step(int frames, double seconds)
        {
            for (; frames > 0; frames--)
                world.Step(seconds);
        }
    }

    [Fact]
    public void IsHiddenFromPlayers()
    {
        using var world = new World { Application = { IsDevelopmentBuild = false } };
        var overlay = world.Add(new SceneObject { Components = [new NetworkStatsOverlay()] });
        world.Step(0.1);
        overlay.Children.ShouldBeEmpty();
    }

    /// <summary>After a second, when the frame rate has settled.</summary>
    private static string Line(World world, Action<int, double> step)
    {
        var overlay = world.Add(new SceneObject { Components = [new NetworkStatsOverlay()] });
        step(60, 1 / 60.0);
        return overlay.GetInChildren<Label>()!.Text;
    }
}
