public sealed class RoutineTests : IDisposable
{
    private readonly List<string> events = [];
    private readonly World world = new();
    private readonly Runner runner = new();

    public RoutineTests()
    {
        world.Log.Written += (type, text, _) => events.Add($"{type} {text.Split('\n')[0]}");
        world.Add(new SceneObject("Runner") { Components = [runner] });
    }

    private sealed class Runner : Component;

    private string Events
    {
        get
        {
            var all = string.Join(", ", events);
            events.Clear();
            return all;
        }
    }

    /// <summary>A routine that records each text and yields each wait, in order.</summary>
    private IEnumerator<Wait?> Say(params object?[] textsAndWaits)
    {
        foreach (var next in textsAndWaits)
        {
            if (next is string text)
                events.Add(text);
            else
                yield return next as Wait ?? (next as Func<Wait>)?.Invoke();
        }
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void ARoutineWithoutAWaitEndsInTheSameFrame()
    {
        Func<Wait> nested = () => runner.Run(Say("inner"));
        runner.Run(Say("outer", () => runner.Run(Say("middle", nested, "middle ends")), "outer ends"));
        Events.ShouldBe("outer, middle, inner, middle ends, outer ends");
    }

    [Fact]
    public void ARoutineResumesInTheFrameInWhichTheAwaitedOneEnds()
    {
        runner.Run(Say(() => runner.Run(Say("a", null, "b", null, "c")), "after c"));
        world.Step(0.01);
        Events.ShouldBe("a, b");
        world.Step(0.01);
        Events.ShouldBe("c, after c");
    }

    [Fact]
    public void SharedWaitObjectsKeepNoState()
    {
        var second = Wait.Seconds(1);
        runner.Run(Say(second, "first"));
        world.Step(0.5);
        runner.Run(Say(second, "second", second, "third"));
        world.Step(0.5);
        Events.ShouldBe("first");
        world.Step(0.5);
        Events.ShouldBe("second");
        world.Step(1);
        Events.ShouldBe("third");
    }

    [Fact]
    public void TimeScaleZeroStopsGameTimeButNotRealTime()
    {
        runner.Run(Say(Wait.Seconds(1), "game"));
        runner.Run(Say(Wait.RealSeconds(1), "real"));
        world.Clock.Scale = 0;
        world.Step(5);
        Events.ShouldBe("real");
        world.Clock.Scale = 1;
        for (var i = 0; i < 10; i++)
            world.Step(0.1); // ten tenths make one, whatever their sum says
        Events.ShouldBe("game");
    }

    [Fact]
    public void StoppingARoutineStopsItsChildAndRunsItsFinallyBlocks()
    {
        IEnumerator<Wait?> Tidy()
        {
            try
            {
                yield return runner.Run(Say(null, "never"));
            }
            finally
            {
                events.Add("tidied");
            }
        }
        var routine = runner.Run(Tidy());
        runner.Run(Say(routine, "never either"));
        routine.Stop();
        world.Step(0.01);
        Events.ShouldBe("tidied");
        routine.HasEnded.ShouldBeTrue();
    }

    [Fact]
    public void ARoutineMayStopItselfOrItsWholeObject()
    {
        Routine? self = null;
        IEnumerator<Wait?> StopsItself()
        {
            yield return null;
            self!.Stop();
            events.Add("still in its step");
            yield return null;
            events.Add("never");
        }
        IEnumerator<Wait?> StopsAll()
        {
            yield return null;
            runner.Object.IsActive = false;
            yield return null;
            events.Add("never");
        }
        self = runner.Run(StopsItself());
        runner.Run(StopsAll());
        runner.Run(Say(null, "never"));
        world.Step(0.01);
        world.Step(0.01);
        Events.ShouldBe("still in its step");
        runner.Run(Say("never"));
        Events.ShouldBe("Error A routine of Runner was not started: its object is inactive");
        runner.Object.IsActive = true;
        runner.Run(Say("again"));
        Events.ShouldBe("again");
    }

    [Fact]
    public void ADisabledComponentKeepsItsRoutines()
    {
        runner.Run(Say(null, "on"));
        runner.IsEnabled = false;
        world.Step(0.01);
        Events.ShouldBe("on");
    }

    [Fact]
    public void AnExceptionEndsOnlyItsRoutineAndWaitersContinue()
    {
        IEnumerator<Wait?> Breaks()
        {
            yield return null;
            throw new Exception("broken");
        }
        runner.Run(Say(() => runner.Run(Breaks()), "goes on"));
        runner.Run(Say(Wait.Until(() => world.Clock.Frame < 1 ? false : throw new Exception("bad condition")), "never"));
        runner.Run(Say(null, "other"));
        world.Step(0.01);
        Events.ShouldBe("Exception System.Exception: broken, goes on, Exception System.Exception: bad condition, other");
    }
}
