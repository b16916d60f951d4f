namespace Tarvel;

/// <summary>
/// A pool that resets returned objects and invalidates every <see cref="PooledRef{T}"/> to them, so that former owners
/// cannot disturb the next one.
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

/// <summary>A resetting pool that never grows. It returns nothing when it is empty.</summary>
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
