using System.Diagnostics;

/// <summary>
/// Runs the processes of a <see cref="TestCluster"/> in real time, each at its own rate, so that they can use a real broker.
/// They share one thread, and the work of each one's frames is timed.
/// </summary>
internal sealed class RealTimeCluster(TestCluster cluster)
{
    private const double SleepSeconds = 0.001;

    /// <summary>The share by which the time between two frames varies, so that no two processes stay in phase.</summary>
    private const double Jitter = 0.1;

    private readonly Stopwatch clock = Stopwatch.StartNew();
    private readonly PriorityQueue<Schedule, double> nextFrames = new();
    private readonly Random random = new(1);
    private double lastWireTime;

    public double Now => clock.Elapsed.TotalSeconds;

    /// <summary>Gives a process its frames from now on. Returns the list that collects the seconds of work in each.</summary>
    public List<double> Add(TestProcess process, double framesPerSecond)
    {
        var schedule = new Schedule(process, 1 / framesPerSecond) { LastTime = Now };
        nextFrames.Enqueue(schedule, Now + random.NextDouble() * schedule.Period);
        return schedule.WorkSeconds;
    }

    /// <summary>Returns false if the condition has not held in time.</summary>
    public bool RunUntil(Func<bool> condition, double maxSeconds)
    {
        for (var end = Now + maxSeconds; !condition(); RunDueFrames())
        {
            if (Now > end)
                return false;
        }
        return true;
    }

    public void Run(double seconds) => RunUntil(static () => false, seconds);

    private void RunDueFrames()
    {
        var start = Now;
        cluster.Wire.Step(start - lastWireTime);
        lastWireTime = start;
        while (nextFrames.TryPeek(out var schedule, out var due) && due <= start)
        {
            var frameStart = Now;
            schedule.Process.World.Step(frameStart - schedule.LastTime);
            schedule.LastTime = frameStart;
            schedule.WorkSeconds.Add(Now - frameStart);
            var period = schedule.Period * (1 + Jitter * (2 * random.NextDouble() - 1));
            nextFrames.DequeueEnqueue(schedule, Math.Max(due + period, frameStart));
        }
        lock (cluster.LogLines)
            cluster.LogLines.Clear();
        if (Now - start < SleepSeconds)
            MainLoop.Sleep(SleepSeconds);
    }

    private sealed record Schedule(TestProcess Process, double Period)
    {
        public double LastTime { get; set; }

        public List<double> WorkSeconds { get; } = [];
    }
}
