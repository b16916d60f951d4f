namespace Engine;

/// <summary>
/// A thread started by <see cref="World.StartThread"/>. It must not touch scene objects: it passes such work to
/// <see cref="World.Post"/> and waits for the result on a <see cref="Signal"/>.
/// </summary>
public sealed class Worker
{
    [ThreadStatic]
    private static Worker? ofThisThread;

    private readonly Workers workers;
    private readonly Action body;
    private readonly Signal ended = new();
    private volatile bool isStopped;
    private volatile Sleeper? sleeper;

    internal Worker(Workers workers, string name, Action body)
    {
        this.workers = workers;
        this.body = body;
        Name = name;
    }

    public string Name { get; }

    public bool HasEnded => ended.IsSet;

    /// <summary>Why the thread has ended without running: the system allowed no further one. Otherwise null.</summary>
    public Exception? StartError { get; private set; }

    internal static Worker? OfThisThread => ofThisThread;

    /// <summary>
    /// Stops the thread. Its current or next wait, or <see cref="ThrowIfStopped"/>, throws an
    /// <see cref="OperationCanceledException"/>.
    /// </summary>
    public void Stop()
    {
        isStopped = true;
        Interlocked.MemoryBarrier(); // pairs with the one in OnSleep: this thread sees the sleeper, or the sleeper sees isStopped
        sleeper?.Wake(null);
    }

    /// <summary>Throws if the current thread is a worker that was stopped. Call it in long computations that do not wait.</summary>
    public static void ThrowIfStopped()
    {
        if (ofThisThread is { isStopped: true } worker)
            throw new OperationCanceledException($"{worker.Name} was stopped");
    }

    internal void OnSleep(Sleeper by)
    {
        sleeper = by;
        Interlocked.MemoryBarrier();
        ThrowIfStopped();
    }

    internal void OnWake()
    {
        sleeper = null;
        ThrowIfStopped();
    }

    internal void MarkIdle() => workers.CountBusy(-1);

    internal void MarkBusy() => workers.CountBusy(1);

    internal void FailToStart(Exception error)
    {
        StartError = error;
        ended.Set();
        workers.OnEnded(this);
    }

    internal void Run()
    {
        ofThisThread = this;
        try
        {
            body();
        }
        catch (OperationCanceledException) when (isStopped) { }
        catch (Exception exception)
        {
            workers.World.Log.Exception(exception, this);
        }
        finally
        {
            ofThisThread = null;
            ended.Set();
            workers.OnEnded(this);
        }
    }
}
