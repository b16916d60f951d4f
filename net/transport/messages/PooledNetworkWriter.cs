namespace Tarvel;

/// <summary>
/// The writer that messages are built in. It is written once and may wait in the queues of many connections; the last
/// one to release it returns it to the pool, with the room that it grew to.
/// </summary>
public sealed class PooledNetworkWriter : NetworkWriter, IObjectPoolItem, IDisposable
{
    private static readonly Logger logger = Logging.GetLogger(typeof(PooledNetworkWriter));

    private int refCount;

    public static PooledNetworkWriter Get()
    {
        var writer = NetworkInternal.GetNetworkWriter();
        if (writer.refCount != 0) logger.LogError($"Invalid refCount in Get(): {writer.refCount}");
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

    public static void Free(PooledNetworkWriter writer) => NetworkInternal.FreeNetworkWriter(writer);

    public void Retain() => refCount++;

    public void Release()
    {
        if (refCount < 1) logger.LogError("Invalid release");
        else if (--refCount == 0) Free(this);
    }

    public void Dispose() => Release();

    public void PoolReset() => SeekZero();
}

public static partial class NetworkInternal
{
    /// <summary>A writer of the world's pool, for <see cref="PooledNetworkWriter.Get()"/>.</summary>
    public static PooledNetworkWriter GetNetworkWriter() => World.Current.Get<WriterPool>().Allocate();

    public static void FreeNetworkWriter(PooledNetworkWriter writer) => World.Current.Get<WriterPool>().Free(writer);

    private sealed class WriterPool() : ObjectPool<PooledNetworkWriter>(static () => new PooledNetworkWriter(), 0);
}
