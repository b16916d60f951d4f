/// <summary>Runs sequences one at a time, in the order in which they were queued.</summary>
internal sealed class SequenceQueue
{
    private readonly Queue<IClientUISequenceRunner> waiting = new();

    public IClientUISequenceRunner? Current { get; private set; }

    public bool IsEmpty => Current is null && waiting.Count == 0;

    public void Enqueue(IClientUISequenceRunner runner) => waiting.Enqueue(runner);

    /// <summary>Retires what has finished, and starts its successor in the same call.</summary>
    public void Advance()
    {
        while (Current is not { IsDone: false })
        {
            Current?.Stop();
            Current = waiting.TryDequeue(out var next) ? next : null;
            if (Current is null)
                return;
            if (!Current.IsDone)
                Current.Run();
        }
    }
}
