namespace Engine;

/// <summary>The real time and date of a manual clock. Advancing them fires the timers that fall due, in order.</summary>
internal sealed class ManualTime : TimeProvider
{
    private static readonly DateTimeOffset start = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly Lock gate = new();
    private readonly List<Timer> waiting = [];
    private long now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Volatile.Read(ref now);

    public override DateTimeOffset GetUtcNow() => start.AddTicks(GetTimestamp());

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(dueTime, period);
        return timer;
    }

    /// <summary>Advances the time and fires the timers that fall due.</summary>
    /// <param name="settle">Called after each timer, to let the threads that it woke finish their work.</param>
    public void Advance(TimeSpan step, Action? settle)
    {
        var end = now + step.Ticks;
        while (NextUntil(end) is { } timer)
        {
            timer.Fire();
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

    private sealed class Timer(ManualTime owner, TimerCallback callback, object? state) : ITimer
    {
        public long Due { get; set; }

        public TimeSpan Period { get; private set; }

        public void Fire() => callback(state);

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
