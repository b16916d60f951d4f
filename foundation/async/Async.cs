namespace Tarvel;

/// <summary>
/// Combines callback-based operations, and delays actions. Operations that are already done complete inside the call. There is no
/// time-out: an operation that never calls back blocks its combination forever.
/// </summary>
public sealed class Async : MonoSingleton<Async>
{
    public enum ParallelTaskState
    {
        Pending,
        Succeeded,
        Failed,
    }

    /// <summary>Calls back once the condition holds. It is asked now, and then after each wait, by default each frame.</summary>
    public void Wait(Func<bool> donePredicate, Action onCompleted, Wait? customYieldInstruction = null)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            while (!donePredicate())
                yield return customYieldInstruction;
            onCompleted();
        }
    }

    /// <summary>Starts all tasks at once and calls back when the last has.</summary>
    public void Parallel(IEnumerable<AsyncActionSimple> tasks, Action doneAction) =>
        Each(tasks, static (task, done) => task(done), doneAction);

    public void Parallel(AsyncActionSimple task, int parallelCount, Action doneAction) =>
        Parallel(Enumerable.Repeat(task, parallelCount), doneAction);

    /// <summary>Starts the action for all items at once, in their order, and calls back when the last is done.</summary>
    public void Each<T>(IEnumerable<T> items, AsyncActionSimple<T> itemAction, Action doneAction) =>
        ParallelWithResult(items.Select(item => new AsyncAction<bool>(done => itemAction(item, () => done(true)))), _ => doneAction());

    /// <summary>Runs tasks in parallel. When all have reported, even after a failure, it calls back with whether all succeeded.</summary>
    public void ParallelWithResult(IEnumerable<AsyncAction<bool>> tasks, Action<bool> doneAction)
    {
        var states = new List<ParallelTaskState>();
        foreach (var task in tasks)
        {
            var index = states.Count;
            states.Add(ParallelTaskState.Pending);
            task(succeeded => states[index] = succeeded ? ParallelTaskState.Succeeded : ParallelTaskState.Failed);
        }
        Wait(() => !states.Contains(ParallelTaskState.Pending), () => doneAction(!states.Contains(ParallelTaskState.Failed)));
    }

    /// <summary>Runs an action after seconds of game time, which a paused game does not count, unless the check says to cancel.</summary>
    public void DelayPausable(float afterDelay, Action action, Func<bool>? cancelCheckAction = null) =>
        Run(Delay(afterDelay, () => Clock.Time, action, cancelCheckAction, asksAtTheEnd: true));

    public void DelayReal(float afterDelay, Action action, Func<bool>? cancelCheckAction = null) =>
        Run(Delay(afterDelay, () => Clock.RealTime, action, cancelCheckAction, asksAtTheEnd: true));

    /// <summary>Calls an action with an argument after a delay. Once the delay has run out, it can no longer be cancelled.</summary>
    public void DelayPausable<T1>(float afterDelay, T1 t1, Action<T1> action, Func<bool>? cancelCheckAction = null) =>
        Run(Delay(afterDelay, () => Clock.Time, () => action(t1), cancelCheckAction, asksAtTheEnd: false));

    /// <inheritdoc cref="DelayPausable{T1}"/>
    public void DelayReal<T1>(float afterDelay, T1 t1, Action<T1> action, Func<bool>? cancelCheckAction = null) =>
        Run(Delay(afterDelay, () => Clock.RealTime, () => action(t1), cancelCheckAction, asksAtTheEnd: false));

    /// <summary>Runs an action at the end of this frame, after drawing.</summary>
    public void DelayForFrame(Action action)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            yield return Engine.Wait.EndOfFrame;
            action();
        }
    }

    /// <summary>Runs work on a pool thread. Its result or exception is delivered on the main thread in a later frame.</summary>
    public void Compute<T>(Func<T> work, Action<T> onCompleted, Action<Exception> onFailed)
    {
        Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            var task = World.Compute(work);
            do yield return null;
            while (!task.IsCompleted);
            if (task.Exception is { } fault)
                onFailed(fault.GetBaseException());
            else
                onCompleted(task.Result);
        }
    }

    private static IEnumerator<Wait?> Delay(float seconds, Func<double> now, Action action, Func<bool>? isCancelled, bool asksAtTheEnd)
    {
        var start = now();
        while (now() - start < seconds)
        {
            if (isCancelled?.Invoke() == true)
                yield break;
            yield return null;
        }
        if (!asksAtTheEnd || isCancelled?.Invoke() != true)
            action();
    }
}
