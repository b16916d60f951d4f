namespace Engine;

/// <summary>Steps the routines of a world. An exception is logged and ends only the routine that threw it.</summary>
internal sealed class Routines(World world)
{
    private readonly RoutineList frame = new();
    private readonly RoutineList endOfFrame = new();
    private readonly RoutineList fixedStep = new();

    public Routine Start(Component owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        if (owner.IsDestroyed || !owner.Object.IsActiveInScene)
        {
            world.Log.Write(LogType.Error, $"A routine of {owner.GetType().Name} was not started: its object is inactive", owner);
            routine.HasEnded = true;
            return routine;
        }
        owner.Routines ??= [];
        routine.OwnerIndex = owner.Routines.Count;
        owner.Routines.Add(routine);
        using (world.Enter())
            Advance(routine);
        return routine;
    }

    public void StepFrame() => Step(frame);

    public void StepEndOfFrame() => Step(endOfFrame);

    public void StepFixed() => Step(fixedStep);

    public void End(Routine routine, bool resumeWaiters)
    {
        if (routine.HasEnded)
            return;
        routine.HasEnded = true;
        RoutineList.Remove(routine);
        RemoveFromOwner(routine);
        (routine.Awaited as Routine)?.Waiters?.Remove(routine);
        RunFinally(routine);
        if (!resumeWaiters || routine.Waiters is not { } waiters)
            return;
        routine.Waiters = null;
        foreach (var waiter in waiters)
            if (!waiter.HasEnded)
                Advance(waiter);
    }

    private void Step(RoutineList list)
    {
        var end = list.Count; // Routines that are added during the loop have already run in this frame.
        for (var i = 0; i < end; i++)
            if (list[i] is { } routine && (list != frame || IsDue(routine)))
                Advance(routine);
        list.Compact();
    }

    private bool IsDue(Routine routine)
    {
        if (routine.WaitsSinceFrame == world.Clock.Frame)
            return false;
        if (routine.Awaited is null)
            return true;
        if (routine.Awaited is SecondsWait seconds)
            return Now(seconds) >= routine.DueTime;
        return routine.Awaited is not PolledWait polled || IsDone(routine, polled);
    }

    private double Now(SecondsWait wait) => (wait.IsReal ? world.Clock.RealTime : world.Clock.Time) + Clock.Epsilon;

    /// <summary>Runs a routine until it yields a wait that is not yet over.</summary>
    private void Advance(Routine routine)
    {
        Wait? next;
        do
        {
            if (!MoveNext(routine))
                return;
            next = routine.Steps.Current;
        } while (next is Routine { HasEnded: true } || (next is PolledWait polled && IsDone(routine, polled)));
        if (routine.HasEnded)
            return; // The wait threw an exception.

        routine.Awaited = next;
        routine.WaitsSinceFrame = world.Clock.Frame;
        if (next is null)
        {
            frame.Add(routine);
        }
        else if (next is Routine awaited)
        {
            RoutineList.Remove(routine);
            (awaited.Waiters ??= []).Add(routine);
        }
        else
        {
            if (next is SecondsWait seconds)
                routine.DueTime = Now(seconds) - Clock.Epsilon + seconds.Duration;
            (
                next == Wait.EndOfFrame ? endOfFrame
                : next == Wait.FixedStep ? fixedStep
                : frame
            ).Add(routine);
        }
    }

    /// <summary>Runs one step. Returns false if the routine finished, threw or stopped itself.</summary>
    private bool MoveNext(Routine routine)
    {
        try
        {
            if (routine.Steps.MoveNext())
            {
                if (!routine.HasEnded)
                    return true;
                RunFinally(routine);
                return false;
            }
        }
        catch (Exception exception)
        {
            world.Log.Exception(exception, routine.Owner);
        }
        End(routine, resumeWaiters: true);
        return false;
    }

    private bool IsDone(Routine routine, PolledWait wait)
    {
        try
        {
            return wait.IsDone;
        }
        catch (Exception exception)
        {
            world.Log.Exception(exception, routine.Owner);
            End(routine, resumeWaiters: true);
            return false;
        }
    }

    /// <summary>Runs the finally blocks of a stopped routine. For a routine that stops itself, they run after its current step.</summary>
    private void RunFinally(Routine routine)
    {
        try
        {
            routine.Steps.Dispose();
        }
        catch (Exception exception)
        {
            world.Log.Exception(exception, routine.Owner);
        }
    }

    private static void RemoveFromOwner(Routine routine)
    {
        var siblings = routine.Owner.Routines!;
        var last = siblings[^1];
        siblings[routine.OwnerIndex] = last;
        last.OwnerIndex = routine.OwnerIndex;
        siblings.RemoveAt(siblings.Count - 1);
    }
}
