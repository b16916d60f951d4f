public sealed class FrameTests : IDisposable
{
    private readonly List<string> heard = [];
    private readonly World world = new();

    public FrameTests()
    {
        world.Log.Written += (type, text, _) => heard.Add($"{type} {text.Split('\n')[0]}");
        foreach (var phase in Enum.GetValues<FramePhase>())
            world.During(phase, () => heard.Add(phase.ToString().ToLowerInvariant()));
    }

    private sealed class Teller(List<string> heard) : Component
    {
        protected override void OnCreated() => heard.Add("created");

        protected override void OnEnabled() => heard.Add("enabled");

        protected override void OnStarted() => heard.Add("started");

        protected override void OnFixedStep() => heard.Add("fixed step");

        protected override void OnUpdate() => heard.Add("update");

        protected override void OnLateUpdate() => heard.Add("late update");

        protected override void OnDisabled() => heard.Add("disabled");

        protected override void OnDestroyed() => heard.Add("destroyed");

        protected override void OnApplicationQuits() => heard.Add("quits");

        public IEnumerator<Wait?> Waits(string what, Func<Wait?> wait)
        {
            yield return wait();
            heard.Add("after " + what);
        }
    }

    /// <summary>The order that the network, the rules and the screens rely on, as the architecture page gives it.</summary>
    public void Dispose() => world.Dispose();

    [Fact]
    public void AFrameKeepsItsOrder()
    {
        var teller = new Teller(heard);
        world.Add(new SceneObject("Teller") { Components = [teller] });
        heard.ShouldBe(["created", "enabled"]);

        // Asked for in an order of its own, so that only the frame can set it right.
        teller.Run(teller.Waits("the end of the frame", () => Wait.EndOfFrame));
        teller.Run(teller.Waits("no wait", () => null));
        teller.Run(teller.Waits("game time", () => Wait.Seconds(0.02f)));
        teller.Run(teller.Waits("real time", () => Wait.RealSeconds(0.02f)));
        teller.Run(teller.Waits("a condition", () => Wait.Until(() => world.Clock.Frame > 0)));
        teller.Run(teller.Waits("a routine", () => teller.Run(teller.Waits("its wait", () => null))));
        teller.Run(teller.Waits("a fixed step", () => Wait.FixedStep));
        world.Post(() => heard.Add("work from another thread"));
        teller.Object.Destroy();
        world.Application.Quit();
        heard.Clear();
        world.Step(0.04);
        heard.ShouldBe([
            "input",
            "work from another thread",
            "started",
            "fixed step",
            "after a fixed step",
            "fixed step",
            "update",
            "after no wait",
            "after game time",
            "after real time",
            "after a condition",
            "after its wait",
            "after a routine",
            "animate",
            "late update",
            "layout",
            "draw",
            "after the end of the frame",
            "disabled",
            "destroyed",
        ]);
        (teller == null).ShouldBeTrue();
        (teller is null).ShouldBeFalse();
    }

    [Fact]
    public void WorkThatAsksForMoreWorkWaitsForTheNextFrame()
    {
        void Again()
        {
            heard.Add("work");
            world.Post(Again);
        }
        Again();
        heard.Clear();
        world.Step(0.01);
        heard.Count(text => text == "work").ShouldBe(1);
    }
}
