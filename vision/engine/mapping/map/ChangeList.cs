namespace Tarvel.Vision;

/// <summary>The ids of one kind of entry that were added, changed or removed and have not been handed out since.</summary>
internal sealed class ChangeList<TId>
    where TId : struct, Enum
{
    private readonly Queue<TId> queue = [];
    private readonly HashSet<TId> queued = [];

    /// <summary>While false, nothing is collected. Switching it off forgets what is pending.</summary>
    public bool IsSubscribed
    {
        get;
        set
        {
            field = value;
            if (value)
                return;
            queue.Clear();
            queued.Clear();
        }
    }

    public int Count => queue.Count;

    public void Add(TId id)
    {
        if (IsSubscribed && queued.Add(id))
            queue.Enqueue(id);
    }

    public void AddRange(IEnumerable<TId> ids)
    {
        foreach (var id in ids)
            Add(id);
    }

    /// <summary>Hands out as many as fit, oldest first, and returns how many.</summary>
    public int Take(Span<TId> ids)
    {
        var count = Math.Min(ids.Length, queue.Count);
        for (var i = 0; i < count; i++)
        {
            ids[i] = queue.Dequeue();
            queued.Remove(ids[i]);
        }
        return count;
    }
}
