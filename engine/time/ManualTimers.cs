namespace Engine;

/// <summary>Real time that moves only when it is told to, and calls back whatever fell due on the way, in that order.</summary>
internal sealed class ManualTimers
{
    private readonly Lock gate = new();
    private readonly List<Timer> waiting = [];
    private long now;

    public TimeSpan Now => new(Volatile.Read(ref now));

    public ITimer Create(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(dueTime, period);
        return timer;
    }

    /// <param name="settle">Lets the threads that a call woke do their work before the time goes on.</param>
    public void Advance(TimeSpan step, Action? settle)
    {
        var end = now + step.Ticks;
        while (NextUntil(end) is { } timer)
        {
            timer.Ring();
            settle?.Invoke();
        }
        Volatile.Write(ref now, end);
    }

    private Timer? NextUntil(long end)
    {
        lock (gate)
        {
            var next = waiting.MinBy(static timer => timer.Due);
            if (next is null || next.Due > end + TimeSpan.TicksPerMicrosecond)
                return null;
            // The callback sees the time at which it was due, not the end of a long step.
            Volatile.Write(ref now, Math.Max(now, next.Due));
            waiting.Remove(next);
            if (next.Period > TimeSpan.Zero)
            {
                next.Due += next.Period.Ticks;
                waiting.Add(next);
            }
            return next;
        }
    }

    private sealed class Timer(ManualTimers owner, TimerCallback callback, object? state) : ITimer
    {
        public long Due { get; set; }

        public TimeSpan Period { get; private set; }

        public void Ring() => callback(state);

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (owner.gate)
            {
                owner.waiting.Remove(this);
                Period = period;
                if (dueTime == Timeout.InfiniteTimeSpan)
                    return true;
                Due = owner.now + dueTime.Ticks;
                owner.waiting.Add(this);
                return true;
            }
        }

        public void Dispose() => Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
