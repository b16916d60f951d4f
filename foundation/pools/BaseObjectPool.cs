namespace Tarvel;

/// <summary>An object pool that creates more objects when it is empty.</summary>
public class BaseObjectPool<T> : PoolStack<T>
    where T : class
{
    private readonly Func<T> factory;

    public BaseObjectPool(Func<T> factory, int capacity)
    {
        this.factory = factory;
        Resize(capacity);
    }

    public T Allocate() => Allocate(factory);

    public sealed override void Resize(int newCapacity, List<T>? deletedItems = null)
    {
        base.Resize(newCapacity, deletedItems);
        for (; Capacity < newCapacity; Capacity++)
            pool.Push(factory());
    }

    private protected T Allocate(Func<T> make)
    {
        if (pool.TryPop(out var item))
            return item;
        Capacity++;
        return make();
    }
}

/// <summary>A pool whose new objects are created from an argument. A reused object keeps its old one.</summary>
public class BaseObjectPool<T, A>(Func<A, T> factory, A argument, int capacity) : BaseObjectPool<T>(() => factory(argument), capacity)
    where T : class
{
    public T Allocate(A argument) => Allocate(() => factory(argument));
}
