namespace Engine;

/// <summary>One blocking wait of one thread. <see cref="Wake"/> counts the worker as busy at once, before the thread runs again.</summary>
internal sealed class Sleeper(Worker? worker)
{
    private readonly object gate = new();
    private bool isAwake;
    private bool isAsleep;
    private Signal? wokenBy;

    public int Sleep(Clock clock, double seconds, ReadOnlySpan<Signal> signals)
    {
        worker?.OnSleep(this);
        foreach (var signal in signals)
            signal.Add(this);
        try
        {
            if (seconds <= 0)
                Wake(null);
            using var limit =
                seconds <= 0 || double.IsPositiveInfinity(seconds)
                    ? null
                    : clock.CreateTimer(
                        static state => ((Sleeper)state!).Wake(null),
                        this,
                        TimeSpan.FromSeconds(seconds),
                        Timeout.InfiniteTimeSpan
                    );
            lock (gate)
            {
                if (!isAwake)
                {
                    isAsleep = true;
                    worker?.MarkIdle();
                    while (!isAwake)
                        Monitor.Wait(gate);
                }
            }
        }
        finally
        {
            foreach (var signal in signals)
                signal.Remove(this);
        }
        worker?.OnWake();

        // Several signals may be set by now. The first in the list wins, whichever was set first.
        for (var i = 0; i < signals.Length; i++)
            if (signals[i].IsSet || ReferenceEquals(signals[i], wokenBy))
                return i;
        return -1;
    }

    public void Wake(Signal? signal)
    {
        lock (gate)
        {
            if (isAwake)
                return;
            isAwake = true;
            wokenBy = signal;
            if (isAsleep)
                worker?.MarkBusy();
            Monitor.Pulse(gate);
        }
    }
}
