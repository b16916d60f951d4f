namespace Engine;

public static class MainLoop
{
    /// <summary>A longer pause than this, as from a sleeping machine, moves the game by no more.</summary>
    private const double LongestStep = 1.0 / 3;

    /// <summary>Steps a world whose clock runs by itself until someone asks the application to quit.</summary>
    /// <param name="wait">Passes some seconds until the next frame; a window listens to the player meanwhile.</param>
    public static void Run(World world, Action<double>? wait = null)
    {
        using var current = world.Enter();
        var clock = world.Clock;
        var last = clock.RealTime;
        var next = last;
        while (!world.Application.HasEnded)
        {
            var now = clock.RealTime;
            world.Step(Math.Min(now - last, LongestStep));
            last = now;
            if (clock.TargetRate <= 0)
                continue;
            next = Math.Max(next + 1.0 / clock.TargetRate, now); // so that a late frame does not slow the rate
            (wait ?? Sleep)(next - clock.RealTime);
        }
    }

    /// <summary>Lets the main thread rest. A wait by the clock wakes a second thread, which costs more than a quiet frame.</summary>
    public static void Sleep(double seconds)
    {
#pragma warning disable RS0030 // the one place that waits for nothing but the machine's time
        if (seconds > 0)
            Thread.Sleep(TimeSpan.FromSeconds(seconds));
#pragma warning restore RS0030
    }
}
