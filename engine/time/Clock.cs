using System.Diagnostics;

namespace Engine;

/// <summary>
/// A world's only source of time. In tests it advances only with the frames; in production real time runs by itself. It is a
/// <see cref="TimeProvider"/>, so it also drives <c>Task.Delay(wait, clock)</c> and <c>new CancellationTokenSource(limit,
/// clock)</c>.
/// </summary>
public sealed class Clock : TimeProvider
{
    /// <summary>The tolerance for rounding in sums of steps, in seconds. Without it a wait of ten steps could last eleven.</summary>
    internal const double Epsilon = 1e-6;

    private readonly Stopwatch? running;
    private readonly ManualTimers timers = new();
    private DateTimeOffset start;

    /// <summary>Creates a clock.</summary>
    /// <param name="runsByItself">Whether real time follows the system clock. Otherwise it advances only with the frames.</param>
    public Clock(bool runsByItself = false)
    {
        if (runsByItself)
        {
            running = Stopwatch.StartNew();
#pragma warning disable RS0030 // the one place that reads the system's clock
            start = DateTimeOffset.UtcNow;
#pragma warning restore RS0030
        }
        else
        {
            start = new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);
        }
    }

    public bool RunsByItself => running is not null;

    /// <summary>The scaled game time in seconds. It does not change during a frame.</summary>
    public double Time { get; private set; }

    /// <summary>The scaled game time since the last frame, in seconds.</summary>
    public float Step { get; private set; }

    public double UnscaledTime { get; private set; }

    public float UnscaledStep { get; private set; }

    /// <summary>The real time since the clock was created, in seconds. Any thread may read it.</summary>
    public double RealTime => Elapsed.TotalSeconds;

    /// <summary>The current date and time. Tests can set it.</summary>
    public DateTimeOffset UtcNow
    {
        get => start + Elapsed;
        set => start = value - Elapsed;
    }

    public long Frame { get; private set; }

    /// <summary>The time scale: 1 is normal speed and 0 pauses game time.</summary>
    public float Scale { get; set; } = 1;

    public float FixedStep { get; set; } = 0.02f;

    /// <summary>The frame rate that the main loop aims at. 0 means no limit.</summary>
    public int TargetRate { get; set; } = 60;

    internal double FixedTime { get; set; }

    private TimeSpan Elapsed => running?.Elapsed ?? timers.Now;

    public override DateTimeOffset GetUtcNow() => UtcNow;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Elapsed.Ticks;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        if (running is null)
            return timers.Create(callback, state, dueTime, period);
#pragma warning disable RS0030 // the one place that lets the system's clock call back
        return System.CreateTimer(callback, state, dueTime, period);
#pragma warning restore RS0030
    }

    /// <summary>
    /// Blocks until one of the signals is set and returns its index, or -1 after the time-out. Not for the main thread, which uses
    /// routines. Throws an <see cref="OperationCanceledException"/> if the worker is stopped.
    /// </summary>
    public int WaitAny(double seconds, params ReadOnlySpan<Signal> signals) =>
        new Sleeper(Worker.OfThisThread).Sleep(this, seconds, signals);

    /// <summary>Blocks like <see cref="WaitAny"/>. Returns true if the signal was set, false after the time-out.</summary>
    public bool Wait(Signal signal, double seconds = double.PositiveInfinity) => WaitAny(seconds, signal) == 0;

    /// <summary>Blocks this thread for a time, measured by this clock.</summary>
    public void Sleep(double seconds)
    {
        if (running is null || Worker.OfThisThread is not null)
            WaitAny(seconds);
        else
            MainLoop.Sleep(seconds);
    }

    internal void Advance(double seconds, Action? settle = null)
    {
        Frame++;
        UnscaledStep = (float)seconds;
        Step = (float)(seconds * Scale);
        UnscaledTime += seconds;
        Time += seconds * Scale;
        if (running is null)
            timers.Advance(TimeSpan.FromSeconds(seconds), settle);
    }
}
