public sealed class BuildInfoTests
{
    [Fact]
    public void TheClientCanReadWhatTheBuildWrote()
    {
        using var world = new World();
        using var current = world.Enter();
        var load = new WaitForCallback<BuildInfo?>(BuildInfo.Load);

        world.StepUntil(() => load.IsDone);

        var build = load.Result.ShouldNotBeNull();
        build.buildTime.ShouldBeGreaterThan(DateTime.UnixEpoch);
        build.buildTargetName.ShouldNotBeNullOrEmpty();
    }
}
