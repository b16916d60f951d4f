using System.Diagnostics;

namespace Engine;

/// <summary>
/// The only thing that tells the time. Tests step it by hand; production lets real time run on its own.
/// Being a <see cref="TimeProvider"/>, it also times what the library offers: <c>Task.Delay(wait, clock)</c>,
/// <c>new CancellationTokenSource(limit, clock)</c>. Threads wait by <see cref="WaitAny"/>.
/// </summary>
public sealed class Clock : TimeProvider
{
    /// <summary>Sums of steps miss their round figure by a hair: a wait of ten steps ends with the tenth, not the eleventh.</summary>
    internal const double Epsilon = 1e-6;

    private readonly Stopwatch? running;
    private readonly ManualTimers timers = new();
    private DateTimeOffset start;

    /// <param name="runsByItself">Real time runs with the machine's clock instead of with the steps.</param>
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

    /// <summary>Seconds of game time, the same throughout one frame.</summary>
    public double Time { get; private set; }

    /// <summary>Seconds of game time since the last frame.</summary>
    public float Step { get; private set; }

    public double UnscaledTime { get; private set; }

    public float UnscaledStep { get; private set; }

    /// <summary>Seconds since the start; may be read from any thread.</summary>
    public double RealTime => Elapsed.TotalSeconds;

    /// <summary>The date and time of day; tests may set it.</summary>
    public DateTimeOffset UtcNow
    {
        get => start + Elapsed;
        set => start = value - Elapsed;
    }

    public long Frame { get; private set; }

    /// <summary>0 stands still, 1 is the usual speed.</summary>
    public float Scale { get; set; } = 1;

    public float FixedStep { get; set; } = 0.02f;

    /// <summary>Frames a second that the main loop aims at.</summary>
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
    /// Blocks this thread until a signal is set, and gives its place in the list, or -1 when the time ran out first.
    /// Never for the main thread, which has routines.
    /// </summary>
    /// <exception cref="OperationCanceledException">The world stopped this thread.</exception>
    public int WaitAny(double seconds, params ReadOnlySpan<Signal> signals) =>
        new Sleeper(Worker.OfThisThread).Sleep(this, seconds, signals);

    /// <summary>As <see cref="WaitAny"/>; tells whether the signal was set before the time ran out.</summary>
    public bool Wait(Signal signal, double seconds = double.PositiveInfinity) => WaitAny(seconds, signal) == 0;

    /// <summary>As <see cref="WaitAny"/>, for nothing but the time.</summary>
    public void Sleep(double seconds)
    {
        if (running is null || Worker.OfThisThread is not null)
            WaitAny(seconds);
#pragma warning disable RS0030 // the main loop's own pause: a timer would wake two more threads for every frame
        else if (seconds > 0)
            Thread.Sleep(TimeSpan.FromSeconds(seconds));
#pragma warning restore RS0030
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
