namespace Engine;

/// <summary>A running coroutine. Another routine can yield it to wait for its end, which takes no frame if it has ended.</summary>
public sealed class Routine : Wait
{
    internal readonly Component Owner;
    internal readonly IEnumerator<Wait?> Steps;
    internal Wait? Awaited;
    internal long WaitsSinceFrame;
    internal double DueTime;
    internal RoutineList? List;
    internal int ListIndex;
    internal int OwnerIndex;
    internal List<Routine>? Waiters;

    internal Routine(Component owner, IEnumerator<Wait?> steps)
    {
        Owner = owner;
        Steps = steps;
    }

    public bool HasEnded { get; internal set; }

    /// <summary>
    /// Stops this routine and the one that it waits for. Routines that wait for this one never resume. A routine may stop itself.
    /// </summary>
    public void Stop()
    {
        if (HasEnded)
            return;
        Owner.World.Routines.End(this, resumeWaiters: false);
        (Awaited as Routine)?.Stop();
    }
}
