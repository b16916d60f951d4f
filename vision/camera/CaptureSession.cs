using Tarvel.Vision;

namespace Tarvel;

/// <summary>Reads an opened source at its format's rate into a short queue, and closes it at the end.</summary>
internal sealed class CaptureSession
{
    private const int MaxQueuedFrames = 3;

    /// <summary>A frame is due this much early, so that rounding never skips one when a test steps by exactly one frame.</summary>
    private const double ToleranceFrames = 0.1;

    /// <summary>Several frames of a working camera. A stalled one can block a read for ten seconds or for ever.</summary>
    private static readonly TimeSpan StopTimeout = TimeSpan.FromMilliseconds(250);

    private readonly World world;
    private readonly Clock clock;
    private readonly IFrameSource source;
    private readonly PresetCaptureFormat format;
    private readonly double startSeconds;
    private readonly Worker? worker;
    private readonly Lock sourceGate = new();
    private readonly Lock queueGate = new();
    private readonly List<CapturedFrame> queue = [];
    private readonly Stack<CapturedFrame> pool = [];
    private long nextIndex;
    private bool hasLoggedException;
    private volatile bool isStopped;
    private volatile bool isClosed;

    public CaptureSession(World world, IFrameSource source, PresetCaptureFormat format)
    {
        this.world = world;
        clock = world.Clock;
        this.source = source;
        this.format = format;
        startSeconds = clock.RealTime;
        if (clock.RunsByItself)
            worker = world.StartThread("Camera", CaptureUntilStopped);
    }

    /// <summary>Whether the source may be opened again.</summary>
    public bool IsClosed => isClosed;

    public CapturedFrame? Oldest
    {
        get
        {
            lock (queueGate)
                return queue.FirstOrDefault();
        }
    }

    public int CountFrames()
    {
        if (worker is null)
            CaptureIfDue();
        lock (queueGate)
            return queue.Count;
    }

    public void DiscardOldest()
    {
        lock (queueGate)
        {
            if (queue.Count > 0)
                Recycle(0);
        }
    }

    /// <summary>Closes the source. If a read does not end in time, the capture thread closes it afterwards.</summary>
    public void Stop()
    {
        isStopped = true;
        worker?.Stop();
        if (!sourceGate.TryEnter(StopTimeout))
            return;
        try
        {
            CloseSource();
        }
        finally
        {
            sourceGate.Exit();
        }
    }

    private void CaptureUntilStopped()
    {
        try
        {
            while (!isStopped)
            {
                CaptureIfDue();
                clock.Sleep(Math.Max(0, startSeconds + (double)nextIndex / format.fps - clock.RealTime));
            }
        }
        finally
        {
            CloseSource();
        }
    }

    private void CloseSource()
    {
        lock (sourceGate)
        {
            // Only once, because the next session may have opened the source since.
            if (isClosed)
                return;
            source.Close();
            isClosed = true;
        }
    }

    private void CaptureIfDue()
    {
        var index = (long)((clock.RealTime - startSeconds) * format.fps + ToleranceFrames);
        if (index < nextIndex)
            return;
        nextIndex = index + 1;

        CapturedFrame? frame;
        lock (queueGate)
            pool.TryPop(out frame);
        frame ??= new CapturedFrame(format.width, format.height);
        bool isRead;
        lock (sourceGate)
            isRead = !isStopped && TryRead(frame, (double)index / format.fps);

        lock (queueGate)
        {
            queue.Add(frame);
            if (!isRead)
                Recycle(queue.Count - 1);
            else if (queue.Count > MaxQueuedFrames)
                Recycle(1); // never the oldest: the pipeline may be reading it
        }
    }

    // An exception costs one frame. If it ended the capture thread, the picture would freeze.
    private bool TryRead(CapturedFrame frame, double seconds)
    {
        try
        {
            return frame.TryRead(source, seconds);
        }
        catch (Exception exception) when (!isStopped)
        {
            // Only the first, because a broken source throws in every frame.
            if (!hasLoggedException)
                world.Log.Exception(exception);
            hasLoggedException = true;
            return false;
        }
    }

    private void Recycle(int index)
    {
        pool.Push(queue[index]);
        queue.RemoveAt(index);
    }
}
