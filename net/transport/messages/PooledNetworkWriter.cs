namespace Tarvel;

/// <summary>
/// A pooled writer for one message, which may wait in the queues of many connections. The last release returns it to the pool with
/// its buffer.
/// </summary>
public sealed class PooledNetworkWriter : NetworkWriter, IDisposable
{
    private static readonly Logger logger = Logging.GetLogger(typeof(PooledNetworkWriter));

    private int refCount;

    public static PooledNetworkWriter Get()
    {
        if (!World.Current.Get<Pool>().Writers.TryPop(out var writer))
            writer = new PooledNetworkWriter();
        if (writer.refCount != 0)
            logger.LogError($"Invalid refCount in Get(): {writer.refCount}");
        writer.refCount = 1;
        return writer;
    }

    /// <summary>A writer that holds the type of a message already.</summary>
    internal static PooledNetworkWriter Get(NetworkInternal.InternalMessageType type)
    {
        var writer = Get();
        writer.Write((byte)type);
        return writer;
    }

    public void Retain() => refCount++;

    public void Release()
    {
        if (refCount < 1)
            logger.LogError("Invalid release");
        else if (--refCount == 0)
        {
            SeekZero();
            World.Current.Get<Pool>().Writers.Push(this);
        }
    }

    public void Dispose() => Release();

    // A dedicated pool. The general pools search for double returns, which is too slow for thousands a frame; here the reference count
    // detects them.
    private sealed class Pool
    {
        public Stack<PooledNetworkWriter> Writers { get; } = new();
    }
}
