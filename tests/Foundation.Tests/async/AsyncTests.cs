public class AsyncTests : WorldTest
{
    private int done;

    [Fact]
    public void SynchronousWorkCompletesInsideTheCall()
    {
        var order = new List<int>();
        Async.Instance.Parallel([], () => done++);
        Async.Instance.Parallel(callback => throw new InvalidOperationException(), 0, () => done++);
        Async.Instance.Parallel(
            callback =>
            {
                callback();
                callback();
            },
            2,
            () => done++
        );
        Async.Instance.Each(
            [1, 2, 3],
            (item, callback) =>
            {
                order.Add(item);
                callback();
            },
            () => done++
        );
        Async.Instance.Wait(() => true, () => done++);
        Async.Instance.DelayReal(0, () => done++);
        Async.Instance.DelayPausable(0, () => done++);
        done.ShouldBe(7);
        order.ShouldBe([1, 2, 3]);
    }

    [Fact]
    public void AFailureIsReportedWhenAllTasksHaveEnded()
    {
        bool? succeeded = null;
        Action<bool>? second = null;
        Async.Instance.ParallelWithResult([callback => callback(false), callback => second = callback], result => succeeded = result);
        World.Step(0.1);
        succeeded.ShouldBeNull();
        second!(true);
        World.Step(0.1);
        succeeded.ShouldBe(false);
    }

    [Fact]
    public void APausedGameStopsOnlyGameTimeDelays()
    {
        var events = new List<string>();
        World.Clock.Scale = 0;
        Async.Instance.DelayPausable(1, () => events.Add("game"));
        Async.Instance.DelayReal(1, () => events.Add("real"));
        World.Step(1.1);
        events.ShouldBe(["real"]);
        World.Clock.Scale = 1;
        World.Step(1.1);
        events.ShouldBe(["real", "game"]);
    }

    [Fact]
    public void ADelayWithAnArgumentIgnoresALateCancellation()
    {
        var events = new List<string>();
        var cancelled = false;
        Async.Instance.DelayPausable(1, () => events.Add("plain"), () => cancelled);
        Async.Instance.DelayPausable(1, "argument", events.Add, () => cancelled);
        World.Step(0.5);
        cancelled = true;
        World.Step(0.6);
        events.ShouldBe(["argument"]);
    }

    [Fact]
    public void ARoutineWaitsForACallback()
    {
        Action<int, string>? callBack = null;
        string? events = null;
        Async.Instance.Run(Steps());
        World.Step(0.1);
        events.ShouldBeNull();
        callBack!(2, "cards");
        World.Step(0.1);
        events.ShouldBe("2 cards");

        IEnumerator<Wait?> Steps()
        {
            var answer = new WaitForCallback<int, string>(callback => callBack = callback);
            yield return answer;
            events = $"{answer.Result1} {answer.Result2}";
        }
    }

    [Fact]
    public void DelayForFrameRunsAtTheEndOfTheCurrentFrame()
    {
        Async.Instance.DelayForFrame(() => done++);
        done.ShouldBe(0);
        World.Step(0.1);
        done.ShouldBe(1);
    }
}
