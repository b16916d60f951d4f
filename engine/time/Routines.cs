namespace Engine;

/// <summary>Steps the routines of a world. A fault ends only the routine that raised it.</summary>
internal sealed class Routines(World world)
{
    private readonly RoutineList frame = new(), endOfFrame = new(), fixedStep = new();

    public Routine Start(Component owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.HasObject || !owner.Object.IsActiveInScene)
        {
            world.Log.Write(LogType.Error, $"A routine of {owner.GetType().Name} was not started: its object is inactive", owner);
            routine.HasEnded = true;
            return routine;
        }
        (owner.Routines ??= []).Add(routine);
        Advance(routine);
        return routine;
    }

    public void StepFrame() => Step(frame);

    public void StepEndOfFrame() => Step(endOfFrame);

    public void StepFixed() => Step(fixedStep);

    public void End(Routine routine, bool resumeWaiters)
    {
        if (routine.HasEnded) return;
        routine.HasEnded = true;
        routine.Owner.Routines?.Remove(routine);
        ListOf(routine.Awaited).Remove(routine);
        if (routine.Awaited is Routine awaited) awaited.Waiters?.Remove(routine);
        if (!resumeWaiters || routine.Waiters is not { } waiters) return;
        routine.Waiters = null;
        foreach (var waiter in waiters)
            if (!waiter.HasEnded) Advance(waiter);
    }

    private void Step(RoutineList list)
    {
        var end = list.Count;
        for (var i = 0; i < end; i++)
            if (list[i] is { } routine && IsDue(routine)) Advance(routine);
        list.Close();
    }

    private bool IsDue(Routine routine)
    {
        switch (routine.Awaited)
        {
            case null: return routine.WaitsSinceFrame != world.Clock.Frame;
            case SecondsWait wait: return routine.WaitsSinceFrame != world.Clock.Frame && (wait.IsReal ? world.Clock.RealTime : world.Clock.Time) >= routine.DueTime;
            case PolledWait wait:
                try
                {
                    return routine.WaitsSinceFrame != world.Clock.Frame && wait.IsDone;
                }
                catch (Exception fault)
                {
                    world.Log.Exception(fault, routine.Owner);
                    End(routine, resumeWaiters: true);
                    return false;
                }
            default: return true;
        }
    }

    private void Advance(Routine routine)
    {
        while (true)
        {
            Wait? next;
            try
            {
                if (!routine.Steps.MoveNext())
                {
                    End(routine, resumeWaiters: true);
                    return;
                }
                next = routine.Steps.Current;
                if (routine.HasEnded) return; // it stopped itself
                if (next is Routine { HasEnded: true } or PolledWait { IsDone: true }) continue;
            }
            catch (Exception fault)
            {
                world.Log.Exception(fault, routine.Owner);
                End(routine, resumeWaiters: true);
                return;
            }

            var list = ListOf(next);
            if (!ReferenceEquals(list, ListOf(routine.Awaited)) || routine.ListPlace < 0)
            {
                ListOf(routine.Awaited).Remove(routine);
                if (next is not Routine) list.Add(routine);
            }
            routine.Awaited = next;
            routine.WaitsSinceFrame = world.Clock.Frame;
            if (next is SecondsWait wait) routine.DueTime = (wait.IsReal ? world.Clock.RealTime : world.Clock.Time) + wait.Duration;
            if (next is Routine awaited)
            {
                ListOf(null).Remove(routine);
                (awaited.Waiters ??= []).Add(routine);
            }
            return;
        }
    }

    private RoutineList ListOf(Wait? wait) =>
        ReferenceEquals(wait, Wait.EndOfFrame) ? endOfFrame : ReferenceEquals(wait, Wait.FixedStep) ? fixedStep : frame;

    private sealed class RoutineList
    {
        private Routine?[] items = new Routine?[32];
        private int holes;

        public int Count { get; private set; }

        public Routine? this[int index] => items[index];

        public void Add(Routine routine)
        {
            if (Count == items.Length) Array.Resize(ref items, Count * 2);
            routine.ListPlace = Count;
            items[Count++] = routine;
        }

        public void Remove(Routine routine)
        {
            if (routine.ListPlace < 0 || !ReferenceEquals(items[routine.ListPlace], routine)) return;
            items[routine.ListPlace] = null;
            routine.ListPlace = -1;
            holes++;
        }

        public void Close()
        {
            if (holes == 0) return;
            var kept = 0;
            for (var i = 0; i < Count; i++)
            {
                if (items[i] is not { } routine) continue;
                routine.ListPlace = kept;
                items[kept++] = routine;
            }
            Array.Clear(items, kept, Count - kept);
            (Count, holes) = (kept, 0);
        }
    }
}
