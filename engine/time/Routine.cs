namespace Engine;

/// <summary>
/// A running iterator method. Another routine can wait on it; one that ends without waiting costs no frame.
/// </summary>
public sealed class Routine : Wait
{
    internal readonly Component Owner;
    internal readonly IEnumerator<Wait?> Steps;
    internal Wait? Awaited;
    internal long WaitsSinceFrame;
    internal double DueTime;
    internal RoutineList? List;
    internal int ListPlace;
    internal int OwnerPlace;
    internal List<Routine>? Waiters;

    internal Routine(Component owner, IEnumerator<Wait?> steps)
    {
        Owner = owner;
        Steps = steps;
    }

    public bool HasEnded { get; internal set; }

    /// <summary>
    /// Ends it together with the routine that it waits on. A routine may stop itself. Those that wait on it never go
    /// on: whoever stops a part of a sequence stops the sequence.
    /// </summary>
    public void Stop()
    {
        if (HasEnded)
            return;
        Owner.World.Routines.End(this, resumeWaiters: false);
        (Awaited as Routine)?.Stop();
    }
}
