namespace Engine;

/// <summary>
/// A thread that a world started by <see cref="World.StartThread"/>. It touches no scene object: what concerns those it
/// hands over by <see cref="World.Post"/>, and then waits for the answer on a <see cref="Signal"/>.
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

    internal static Worker? OfThisThread => ofThisThread;

    /// <summary>
    /// Ends the thread at its present or next wait, or where it asks <see cref="ThrowIfStopped"/>, by an
    /// <see cref="OperationCanceledException"/> that runs through its code.
    /// </summary>
    public void Stop()
    {
        isStopped = true;
        Interlocked.MemoryBarrier(); // with the one below: either this sees the sleeper, or the sleeper sees the stop
        sleeper?.Wake(null);
    }

    /// <summary>For long stretches without a wait: ends this thread if it was stopped. Does nothing on other threads.</summary>
    public static void ThrowIfStopped()
    {
        if (ofThisThread is { isStopped: true } worker)
            throw new OperationCanceledException($"{worker.Name} was stopped");
    }

    internal void Sleeps(Sleeper by)
    {
        sleeper = by;
        Interlocked.MemoryBarrier();
        ThrowIfStopped();
    }

    internal void Wakes()
    {
        sleeper = null;
        ThrowIfStopped();
    }

    internal void MarkIdle() => workers.CountBusy(-1);

    internal void MarkBusy() => workers.CountBusy(1);

    internal void Run()
    {
        ofThisThread = this;
        try
        {
            body();
        }
        catch (OperationCanceledException) when (isStopped) { }
        catch (Exception fault)
        {
            workers.World.Log.Exception(fault, this);
        }
        finally
        {
            ofThisThread = null;
            ended.Set();
            workers.Ended(this);
        }
    }
}
