namespace Tarvel;

/// <summary>Packs entity records into as few messages as possible, each within its receiver's size limit.</summary>
internal sealed class RecordBatch(NetworkInternal.InternalMessageType type) : IDisposable
{
    private const int End = -1;
    private const int NoEntity = -1;

    private readonly List<PooledNetworkWriter> messages = [];
    private int openEntity = NoEntity;
    private bool isFinished;

    public NetworkInternal.InternalMessageType Type => type;

    public bool IsEmpty => messages.Count == 0;

    /// <summary>Adds a whole record.</summary>
    public void Add(ReadOnlySpan<byte> record) => WriterWithRoomFor(record.Length).Write(record);

    /// <summary>Adds a record that is an id only.</summary>
    public void Add(int networkId) => WriterWithRoomFor(sizeof(int)).Write(networkId);

    /// <summary>Adds a behaviour's state to the record of its entity, or to a new one.</summary>
    public void AddState(int networkId, int syncId, ReadOnlySpan<byte> state)
    {
        var size = sizeof(int) + state.Length + sizeof(int);
        if (openEntity != networkId || !HasRoomFor(size))
        {
            CloseEntity();
            WriterWithRoomFor(sizeof(int) + size).Write(networkId);
            openEntity = networkId;
        }
        messages[^1].Write(syncId);
        messages[^1].Write(state);
    }

    /// <summary>Queues all messages on a connection; false when it does not keep up.</summary>
    public bool TrySendTo(NetworkConnection connection) => Finish().TrueForAll(connection.SendNetworkMessage);

    /// <summary>Closes the batch and returns its messages. An empty batch still gives one.</summary>
    public List<PooledNetworkWriter> Finish()
    {
        if (isFinished)
            return messages;
        isFinished = true;
        CloseEntity();
        if (IsEmpty)
            messages.Add(PooledNetworkWriter.Get(type));
        messages[^1].Write(End);
        return messages;
    }

    public void Dispose()
    {
        foreach (var message in messages)
            message.Release();
        messages.Clear();
    }

    private void CloseEntity()
    {
        if (openEntity != NoEntity)
            messages[^1].Write(End);
        openEntity = NoEntity;
    }

    private PooledNetworkWriter WriterWithRoomFor(int size)
    {
        if (!IsEmpty && HasRoomFor(size))
            return messages[^1];
        if (!IsEmpty)
            messages[^1].Write(End);
        messages.Add(PooledNetworkWriter.Get(type));
        return messages[^1];
    }

    private bool HasRoomFor(int size) => messages[^1].Position + size + sizeof(int) <= Packets.NETWORK_RECEIVE_BUFFER_SIZE;
}
