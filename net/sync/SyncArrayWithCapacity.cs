namespace Tarvel;

/// <summary>A <see cref="SyncArray{T}"/> with a maximum number of elements.</summary>
public class SyncArrayWithCapacity<T>(bool trackChanges, int capacity) : SyncArray<T>(trackChanges)
{
    public int Capacity { get; set; } = capacity;

    public bool IsFull => Count >= Capacity;

    /// <summary>Always throws. It only hides the base method, which a mirror and a JSON reader still use.</summary>
    public new void Add(T item) => throw new InvalidOperationException("Call AddIfNotFull instead");

    public bool AddIfNotFull(T item)
    {
        if (IsFull)
            return false;
        base.Add(item);
        return true;
    }
}
