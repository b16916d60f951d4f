namespace Tarvel;

/// <summary>
/// Resets what comes back, and ends every <see cref="PooledRef{T}"/> to it: its next owner must not be disturbed by those
/// who still remember the last.
/// </summary>
public class ObjectPool<T>(Func<T> factory, int capacity) : BaseObjectPool<T>(factory, capacity)
    where T : class, IObjectPoolItem
{
    public ObjectPool(int capacity)
        : this(Activator.CreateInstance<T>, capacity) { }

    public bool Contains(T item) => pool.Contains(item);

    public override void Free(T item)
    {
        base.Free(item);
        PooledRefTable.Recycle(item);
    }
}

/// <inheritdoc/>
public class ObjectPool<T, A>(Func<A, T> factory, A argument, int capacity) : BaseObjectPool<T, A>(factory, argument, capacity)
    where T : class, IObjectPoolItem
{
    public override void Free(T item)
    {
        base.Free(item);
        PooledRefTable.Recycle(item);
    }
}

/// <summary>A resetting pool that never grows: with none left it lends out nothing.</summary>
public class FixedObjectPool<T> : PoolStack<T>
    where T : class, IObjectPoolItem
{
    public FixedObjectPool(Func<T> factory, int capacity)
    {
        Capacity = capacity;
        for (var i = 0; i < capacity; i++)
            pool.Push(factory());
    }

    public FixedObjectPool(int capacity)
        : this(Activator.CreateInstance<T>, capacity) { }

    public T? Allocate() => pool.TryPop(out var item) ? item : null;

    public override void Free(T item)
    {
        if (TryPush(item))
            PooledRefTable.Recycle(item);
    }
}
