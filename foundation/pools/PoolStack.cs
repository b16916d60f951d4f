namespace Tarvel;

/// <summary>The base of all pools: a stack of free objects, and the pool's capacity.</summary>
public abstract class PoolStack<T>
    where T : class
{
    private protected readonly Stack<T> pool = new();

    /// <summary>The number of objects that belong to the pool, whether free or in use.</summary>
    public int Capacity { get; set; }

    public int Available => pool.Count;

    public int Used => Capacity - pool.Count;

    /// <summary>Takes an object back as it is.</summary>
    public virtual void Free(T item) => TryPush(item);

    /// <summary>Forgets all objects, those lent out included.</summary>
    public void Clear()
    {
        pool.Clear();
        Capacity = 0;
    }

    /// <summary>Drops surplus free objects. Objects in use are never dropped, so the pool may stay larger than requested.</summary>
    public virtual void Resize(int newCapacity, List<T>? deletedItems = null)
    {
        deletedItems?.Clear();
        for (; Capacity > newCapacity && pool.TryPop(out var item); Capacity--)
            deletedItems?.Add(item);
    }

    /// <summary>An object that is returned twice would be lent to two owners.</summary>
    private protected bool TryPush(T item)
    {
        if (pool.Contains(item))
        {
            World.Current.Log.Write(LogType.Error, "Item is already in the pool");
            return false;
        }
        pool.Push(item);
        return true;
    }
}
