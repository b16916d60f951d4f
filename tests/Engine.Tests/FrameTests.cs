public sealed class FrameTests : IDisposable
{
    private readonly List<string> events = [];
    private readonly World world = new();

    public FrameTests()
    {
        world.Log.Written += (type, text, _) => events.Add($"{type} {text.Split('\n')[0]}");
        foreach (var phase in Enum.GetValues<FramePhase>())
            world.During(phase, () => events.Add(phase.ToString().ToLowerInvariant()));
    }

    private sealed class Recorder(List<string> events) : Component
    {
        protected override void OnCreated() => events.Add("created");

        protected override void OnEnabled() => events.Add("enabled");

        protected override void OnStarted() => events.Add("started");

        protected override void OnFixedStep() => events.Add("fixed step");

        protected override void OnUpdate() => events.Add("update");

        protected override void OnLateUpdate() => events.Add("late update");

        protected override void OnDisabled() => events.Add("disabled");

        protected override void OnDestroyed() => events.Add("destroyed");

        protected override void OnApplicationQuits() => events.Add("quits");

        public IEnumerator<Wait?> Waits(string what, Func<Wait?> wait)
        {
            yield return wait();
            events.Add("after " + what);
        }
    }

    public void Dispose() => world.Dispose();

    // The network, the rules and the screens rely on this order. docs/architecture.md lists it.
    [Fact]
    public void AFrameRunsItsPhasesInOrder()
    {
        var recorder = new Recorder(events);
        world.Add(new SceneObject("Recorder") { Components = [recorder] });
        events.ShouldBe(["created", "enabled"]);

        // Started in a different order, so that only the frame can sort them.
        recorder.Run(recorder.Waits("the end of the frame", () => Wait.EndOfFrame));
        recorder.Run(recorder.Waits("no wait", () => null));
        recorder.Run(recorder.Waits("game time", () => Wait.Seconds(0.02f)));
        recorder.Run(recorder.Waits("real time", () => Wait.RealSeconds(0.02f)));
        recorder.Run(recorder.Waits("a condition", () => Wait.Until(() => world.Clock.Frame > 0)));
        recorder.Run(recorder.Waits("a routine", () => recorder.Run(recorder.Waits("its wait", () => null))));
        recorder.Run(recorder.Waits("a fixed step", () => Wait.FixedStep));
        world.Post(() => events.Add("work from another thread"));
        recorder.Object.Destroy();
        world.Application.Quit();
        events.Clear();
        world.Step(0.04);
        events.ShouldBe([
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
        (recorder == null).ShouldBeTrue();
        (recorder is null).ShouldBeFalse();
    }

    [Fact]
    public void WorkPostedByPostedWorkRunsInTheNextFrame()
    {
        void Again()
        {
            events.Add("work");
            world.Post(Again);
        }
        Again();
        events.Clear();
        world.Step(0.01);
        events.Count(text => text == "work").ShouldBe(1);
    }
}
