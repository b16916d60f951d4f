/// <summary>
/// The entities whose current presence one game server still has to get. They leave in limited batches, because a server
/// closes a link that floods it, and after a restart every followed entity is due at once.
/// </summary>
internal sealed class PresenceOutbox
{
    private const int MaxBatchSize = 100;
    private const double FullBatchPauseSeconds = 0.02;

    private readonly Queue<(string Type, string Id)> order = new();
    private readonly HashSet<(string Type, string Id)> waiting = [];
    private double nextBatchSeconds;

    /// <summary>An entity that changes again while it waits is sent only once.</summary>
    public void Add((string Type, string Id) key)
    {
        if (waiting.Add(key))
            order.Enqueue(key);
    }

    public IReadOnlyList<(string Type, string Id)> TakeBatch(double nowSeconds)
    {
        if (order.Count == 0 || nowSeconds < nextBatchSeconds)
            return [];

        List<(string Type, string Id)> batch = [];
        while (batch.Count < MaxBatchSize && order.TryDequeue(out var key))
        {
            waiting.Remove(key);
            batch.Add(key);
        }
        if (batch.Count == MaxBatchSize)
            nextBatchSeconds = nowSeconds + FullBatchPauseSeconds;
        return batch;
    }
}
