using System.Collections.Concurrent;

public sealed class EngineMainThreadLockDetectorTests
{
    [Theory]
    [InlineData(5e6f)] // more than a timer allows
    [InlineData(1e12f)] // more than a TimeSpan can hold
    public void AHugeNumberSwitchesItOff(float seconds)
    {
        using var steps = new BlockingCollection<string>();
        using var world = new World(new Clock(new TimerSpy(() => steps.Add("asleep"))));
        world.Log.Written += (type, text, _) =>
        {
            if (type == LogType.Exception)
                steps.Add(text);
        };
        world.Add(new SceneObject { Components = [new EngineMainThreadLockDetector(seconds, doNotWarnInterval: 0)] });

        world.Step(0);

        steps.Take(TestContext.Current.CancellationToken).ShouldBe("asleep");
    }

    private sealed class TimerSpy(Action onCreated) : TimeProvider
    {
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            var timer = base.CreateTimer(callback, state, dueTime, period);
            onCreated();
            return timer;
        }
    }
}
