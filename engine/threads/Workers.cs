namespace Engine;

/// <summary>
/// The threads of a world. Under a clock that is stepped by hand a frame begins only when every one of them waits, so
/// a test that steps through a match sees the same frames on every run, however busy the machine is.
/// </summary>
internal sealed class Workers(World world)
{
    private static readonly TimeSpan BusyTimeout = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan ShutdownTimeout = TimeSpan.FromSeconds(5);

    private readonly object gate = new();
    private readonly HashSet<Worker> running = [];
    private readonly ThreadCache threads = new();
    private int busy;

    public World World => world;

    public Worker Start(string name, Action body)
    {
        var worker = new Worker(this, name, body);
        lock (gate)
        {
            CountBusy(1);
            running.Add(worker);
        }
        threads.Run(worker.Run);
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
            catch (Exception fault)
            {
                result.SetException(fault);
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

    public void Ended(Worker worker)
    {
        lock (gate)
        {
            running.Remove(worker);
            CountBusy(-1);
            Monitor.PulseAll(gate);
        }
    }

    /// <summary>Waits until no thread has anything left to do but wait.</summary>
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

    /// <summary>Stops every thread and waits for their ends, so that none works on with a world that is gone.</summary>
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
