namespace Tarvel.Infrastructure;

/// <summary>A dictionary whose <see cref="Add"/> removes the oldest entry once it holds <see cref="MAX_ITEMS"/>.</summary>
public sealed class LimitedDictionary<TKey, TValue> : Dictionary<TKey, TValue>
    where TKey : notnull
{
    public const int MAX_ITEMS = 1000;

    private readonly Queue<TKey> orderedKeys = new();

    /// <summary>Adds an entry. If the key is present, its value stays.</summary>
    public new void Add(TKey key, TValue value)
    {
        if (ContainsKey(key))
            return;
        orderedKeys.Enqueue(key);
        // A key that was removed by hand is still in the queue, and frees no room.
        while (Count >= MAX_ITEMS)
            Remove(orderedKeys.Dequeue());
        base.Add(key, value);
    }
}
