using System.Diagnostics;

namespace Engine;

/// <summary>
/// The only thing that tells the time. Tests set and step it by hand; production lets real time run on its own.
/// </summary>
public sealed class Clock
{
    private readonly Stopwatch? running;
    private DateTimeOffset start;
    private double steppedRealTime;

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

    /// <summary>Seconds of game time, the same throughout one frame.</summary>
    public double Time { get; private set; }

    /// <summary>Seconds of game time since the last frame.</summary>
    public float Step { get; private set; }

    public double UnscaledTime { get; private set; }

    public float UnscaledStep { get; private set; }

    /// <summary>Seconds since the start; may be read from any thread.</summary>
    public double RealTime => running?.Elapsed.TotalSeconds ?? Volatile.Read(ref steppedRealTime);

    /// <summary>The date and time of day; tests may set it.</summary>
    public DateTimeOffset UtcNow
    {
        get => start.AddSeconds(RealTime);
        set => start = value.AddSeconds(-RealTime);
    }

    public long Frame { get; private set; }

    /// <summary>0 stands still, 1 is the usual speed.</summary>
    public float Scale { get; set; } = 1;

    public float FixedStep { get; set; } = 0.02f;

    /// <summary>Frames a second that the main loop aims at.</summary>
    public int TargetRate { get; set; } = 60;

    internal double FixedTime { get; set; }

    internal void Advance(double seconds)
    {
        Frame++;
        UnscaledStep = (float)seconds;
        Step = (float)(seconds * Scale);
        UnscaledTime += seconds;
        Time += seconds * Scale;
        Volatile.Write(ref steppedRealTime, steppedRealTime + seconds);
    }
}
