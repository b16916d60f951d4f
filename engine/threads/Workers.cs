namespace Engine;

/// <summary>
/// Tracks the threads of a world. Under a manual clock a frame starts only when all of them are waiting, so a test sees the same
/// frames on every run, however busy the machine is.
/// </summary>
internal sealed class Workers(World world)
{
    // Only ends a test that hangs. On a busy machine a thread with a second of work has taken more than half a minute.
    private static readonly TimeSpan BusyTimeout = TimeSpan.FromMinutes(3);

    private static readonly TimeSpan ShutdownTimeout = TimeSpan.FromSeconds(5);

    private readonly object gate = new();
    private readonly HashSet<Worker> running = [];
    private readonly ThreadCache threads = new();
    private int busy;

    public World World => world;

    /// <inheritdoc cref="World.AllowsNewThreads"/>
    public bool AllowsNewThreads
    {
        get => threads.AllowsNewThreads;
        set => threads.AllowsNewThreads = value;
    }

    /// <inheritdoc cref="World.HeldThreadCount"/>
    public int HeldThreadCount => threads.Count;

    public int RunningCount
    {
        get
        {
            lock (gate)
                return running.Count;
        }
    }

    public Worker Start(string name, Action body)
    {
        var worker = new Worker(this, name, body);
        lock (gate)
        {
            CountBusy(1);
            running.Add(worker);
        }
        threads.Run(worker.Run, worker.FailToStart);
        return worker;
    }

    public Task<T> Compute<T>(Func<T> work)
    {
        CountBusy(1);
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Task.Run(() =>
        {
            try
            {
                result.SetResult(work());
            }
            catch (Exception exception)
            {
                result.SetException(exception);
            }
            CountBusy(-1); // only now, so that the frame that was waiting finds the task completed
        });
        return result.Task;
    }

    public void CountBusy(int change)
    {
        if (world.Clock.RunsByItself)
            return; // nobody waits for them, and a thousand threads would queue here
        lock (gate)
        {
            busy += change;
            if (busy == 0)
                Monitor.PulseAll(gate);
        }
    }

    public void OnEnded(Worker worker)
    {
        lock (gate)
        {
            running.Remove(worker);
            CountBusy(-1);
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Blocks until every worker is waiting or has ended.</summary>
    public void Settle()
    {
        lock (gate)
        {
            while (busy > 0)
                if (!Monitor.Wait(gate, BusyTimeout))
                    throw new TimeoutException(
                        $"Still busy after {BusyTimeout.TotalSeconds} s: {string.Join(", ", running.Select(static worker => worker.Name))}. Threads of a world wait by its clock, or no frame can begin"
                    );
        }
    }

    /// <summary>Stops all workers and waits for them, so that none runs on in a disposed world.</summary>
    public void StopAll()
    {
        Worker[] stopping;
        lock (gate)
            stopping = [.. running];
        foreach (var worker in stopping)
            worker.Stop();
        lock (gate)
        {
            while (running.Count > 0 && Monitor.Wait(gate, ShutdownTimeout)) { }
            foreach (var worker in running)
                world.Log.Write(LogType.Warning, $"The thread {worker.Name} does not stop", worker);
        }
        threads.Close();
    }
}
