namespace Tarvel;

/// <summary>The records of one kind that each connection gets this frame.</summary>
internal sealed class BatchPerConnection(NetworkInternal.InternalMessageType type)
{
    private readonly Dictionary<NetworkConnection, RecordBatch> batches = [];

    public RecordBatch this[NetworkConnection connection]
    {
        get
        {
            if (!batches.TryGetValue(connection, out var batch))
                batches.Add(connection, batch = new RecordBatch(type));
            return batch;
        }
    }

    /// <summary>Queues all batches and notes which connections do not keep up.</summary>
    public void SendAll(Dictionary<NetworkConnection, DisconnectReason> lost)
    {
        foreach (var (connection, batch) in batches)
        {
            if (!batch.IsEmpty && !batch.TrySendTo(connection))
                lost.TryAdd(connection, DisconnectReason.OUTGOING_QUEUE_FULL);
            batch.Dispose();
        }
        batches.Clear();
    }
}
