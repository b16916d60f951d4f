public sealed class ThreadTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void AThreadWaitsForItsSignalOrItsTimeWhicheverComesFirst()
    {
        var events = new List<string>();
        Signal answer = new(),
            forfeit = new();
        world.StartThread(
            "Turn",
            () =>
            {
                var clock = World.Current.Clock;
                events.Add($"{clock.WaitAny(60, answer, forfeit)} at {clock.RealTime}");
                forfeit.Reset();
                events.Add($"{clock.WaitAny(60, answer, forfeit)} at {clock.RealTime}");
                clock.Sleep(0.5);
                events.Add($"awake at {clock.RealTime}");
            }
        );

        world.Step(59);
        world.Post(forfeit.Set);
        world.Step(0.5);
        world.Step(59);
        events.ShouldBe(["1 at 59.5"]);
        world.Step(1);
        events.ShouldBe(["1 at 59.5", "-1 at 119.5"]);
        world.Step(9);
        events[^1].ShouldBe("awake at 120");
    }

    [Fact]
    public void EachRoundTripToTheMainThreadTakesExactlyOneFrame()
    {
        // A turn thread asks a hundred questions; each costs exactly one frame, however the machine schedules.
        var frames = new List<long>();
        world.StartThread(
            "Turn",
            () =>
            {
                for (var i = 0; i < 100; i++)
                {
                    var answered = new Signal();
                    World.Current.Post(() =>
                    {
                        frames.Add(world.Clock.Frame);
                        answered.Set();
                    });
                    World.Current.Clock.Wait(answered);
                }
            }
        );
        for (var i = 0; i < 100; i++)
            world.Step(0.01);
        frames.ShouldBe(Enumerable.Range(1, 100).Select(i => (long)i));
    }

    [Fact]
    public void AStoppedThreadEndsAtItsWaitAndItsExceptionsAreLogged()
    {
        var log = new List<string>();
        world.Log.Written += (type, text, _) => log.Add($"{type} {text.Split('\n')[0]}");
        var waiting = world.StartThread("Waiting", () => World.Current.Clock.Wait(new Signal()));
        var working = world.StartThread(
            "Working",
            () =>
            {
                while (true)
                    Worker.ThrowIfStopped();
            }
        );
        working.Stop();
        world.Step(1);
        waiting.HasEnded.ShouldBeFalse();
        working.HasEnded.ShouldBeTrue();
        waiting.Stop();
        world.StartThread("Faulty", () => throw new InvalidOperationException("broken"));
        world.Step(1);
        waiting.HasEnded.ShouldBeTrue();
        log.ShouldBe(["Exception System.InvalidOperationException: broken"]);
    }

    [Fact]
    public void AComputedResultIsReadyInTheNextFrame()
    {
        var result = world.Compute(() => Enumerable.Range(0, 1_000_000).Sum(i => i % 3));
        world.Step(0.01);
        result.IsCompletedSuccessfully.ShouldBeTrue();
    }

    [Fact]
    public void TheClockDrivesLibraryTimers()
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(60), world.Clock);
        var rings = new List<double>();
        using var timer = world.Clock.CreateTimer(
            _ => rings.Add(world.Clock.RealTime),
            null,
            TimeSpan.FromSeconds(1),
            TimeSpan.FromSeconds(2)
        );
        world.Step(6);
        rings.ShouldBe([1, 3, 5]);
        limit.IsCancellationRequested.ShouldBeFalse();
        world.Step(54);
        limit.IsCancellationRequested.ShouldBeTrue();
    }

    [Fact]
    public void AThreadThatTheSystemRefusesEndsWithoutRunning()
    {
        var hasRun = false;
        world.AllowsNewThreads = false;
        var worker = world.StartThread("Turn", () => hasRun = true);
        world.Step(1);
        (worker.HasEnded, worker.StartError is OutOfMemoryException, hasRun).ShouldBe((true, true, false));
    }

    [Fact]
    public void DisposingAWorldEndsItsThreads()
    {
        var worker = world.StartThread("Turn", () => World.Current.Clock.Sleep(1000));
        world.Dispose();
        worker.HasEnded.ShouldBeTrue();
    }

    [Fact]
    public void ManyThreadsMayDrawFromOneRandomSource()
    {
        Parallel.For(0, 100_000, _ => world.Random.Next(10));
        Enumerable.Range(0, 100).Select(_ => world.Random.Next(10)).Distinct().Count().ShouldBeGreaterThan(5);
        Enumerable.Range(0, 1000).Select(_ => world.Random.Between(-2, 3)).ShouldAllBe(value => value >= -2 && value <= 3);
    }
}
