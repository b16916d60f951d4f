namespace Engine;

/// <summary>
/// Reuses dedicated threads. Thread.Start blocks until the new thread is scheduled, which made a busy server that began a hundred
/// turns a second miss frames.
/// </summary>
internal sealed class ThreadCache
{
    private const int MaxIdleThreads = 100;

    /// <summary>
    /// An overflow would end the process. A match with 64 nested effects in an AI's trial takes 0.3 MB in a debug build. The default
    /// is 8 MB, and a core dump copies all of it: gigabytes with a thousand matches.
    /// </summary>
    private const int StackBytes = 1536 * 1024;

    private readonly Stack<CachedThread> idle = [];
    private bool isClosed;
    private int count;

    /// <summary>How many threads there are, with work or without.</summary>
    public int Count => Volatile.Read(ref count);

    /// <inheritdoc cref="World.AllowsNewThreads"/>
    public bool AllowsNewThreads { get; set; } = true;

    /// <summary>Runs <paramref name="work"/> on a dedicated thread that inherits the current world.</summary>
    /// <param name="onFailed">Called instead, on a pool thread, if the system allows no further thread.</param>
    public void Run(Action work, Action<Exception> onFailed)
    {
        var context = ExecutionContext.Capture();
        var job = context is null ? work : () => ExecutionContext.Run(context, static work => ((Action)work!)(), work);
        CachedThread? thread;
        lock (idle)
            idle.TryPop(out thread);
        if (thread is not null)
            thread.Take(job);
        else
            ThreadPool.UnsafeQueueUserWorkItem(
                static begin => begin.Cache.StartThread(begin.job, begin.onFailed),
                (Cache: this, job, onFailed),
                preferLocal: false
            );
    }

    /// <summary>Ends the idle threads now, and the busy ones when their work is done.</summary>
    public void Close()
    {
        lock (idle)
        {
            isClosed = true;
            while (idle.TryPop(out var thread))
                thread.Take(null);
        }
    }

    private void StartThread(Action job, Action<Exception> onFailed)
    {
        try
        {
            if (!AllowsNewThreads)
                throw new OutOfMemoryException();
            new Thread(RunJobs, StackBytes) { IsBackground = true }.Start(job);
            Interlocked.Increment(ref count);
        }
        catch (Exception exception) when (exception is OutOfMemoryException or ThreadStartException)
        {
            // Nobody else would catch it on a pool thread, and it would end the process.
            onFailed(exception);
        }
    }

    private void RunJobs(object? first)
    {
        var thread = new CachedThread();
        for (var job = (Action?)first; job is not null; job = thread.WaitForJob())
        {
            job();
            lock (idle)
            {
                if (isClosed || idle.Count == MaxIdleThreads)
                    break;
                idle.Push(thread);
            }
        }
        Interlocked.Decrement(ref count);
    }

    private sealed class CachedThread
    {
        private readonly object gate = new();
        private Action? next;
        private bool hasNext;

        public void Take(Action? job)
        {
            lock (gate)
            {
                next = job;
                hasNext = true;
                Monitor.Pulse(gate);
            }
        }

        public Action? WaitForJob()
        {
            lock (gate)
            {
                while (!hasNext)
                    Monitor.Wait(gate);
                hasNext = false;
                return next;
            }
        }
    }
}
