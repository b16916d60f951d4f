public class WorldTests
{
    private sealed class Teller(List<string> heard) : Component
    {
        protected override void OnCreated() => heard.Add("created");
        protected override void OnEnabled() => heard.Add("enabled");
        protected override void OnStarted() { heard.Add("started"); Run(Steps()); }
        protected override void OnUpdate() => heard.Add("update");
        protected override void OnLateUpdate() => heard.Add("late update");
        protected override void OnDisabled() => heard.Add("disabled");
        protected override void OnDestroyed() => heard.Add("destroyed");

        private IEnumerator<Wait?> Steps()
        {
            heard.Add("first step");
            yield return null;
            heard.Add("next frame");
            yield return Wait.EndOfFrame;
            heard.Add("end of frame");
        }
    }

    [Fact]
    public void AFrameKeepsItsOrder()
    {
        var heard = new List<string>();
        using var world = new World();
        var teller = world.Add(new SceneObject("Teller") { Components = [new Teller(heard)] });
        heard.ShouldBe(["created", "enabled"]);

        heard.Clear();
        world.Step(0.02);
        heard.ShouldBe(["started", "first step", "update", "late update"]);

        heard.Clear();
        teller.Destroy();
        world.Step(0.02);
        heard.ShouldBe(["update", "next frame", "late update", "end of frame", "disabled", "destroyed"]);
        (teller == null).ShouldBeTrue();
        (teller is null).ShouldBeFalse();
    }
}
