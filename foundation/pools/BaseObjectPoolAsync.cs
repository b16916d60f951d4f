namespace Tarvel;

/// <summary>A pool whose objects take time to make, such as those that are loaded.</summary>
public class BaseObjectPoolAsync<T>(AsyncAction<T> factory) : PoolStack<T>
    where T : class
{
    /// <summary>Calls back with a free object at once, or with a new one when it has been created.</summary>
    public void Allocate(Action<T> onAllocated)
    {
        if (pool.TryPop(out var item))
            onAllocated(item);
        else
            factory(made =>
            {
                Capacity++;
                onAllocated(made);
            });
    }
}
