global using ElementPrefabGroup = PrefabGroup<ElementPrefabs>;
global using OrderPrefabGroup = PrefabGroup<OrderPrefabs>;

/// <summary>Sets of effects for rising amounts of damage or healing.</summary>
/// <param name="entries">In ascending order of <see cref="Entry.from"/>.</param>
public sealed class PrefabGroup<T>(params PrefabGroup<T>.Entry[] entries)
    where T : class
{
    public int Count => entries.Length;

    /// <summary>The last entry that serves the amount, or the first if none does. Null without entries.</summary>
    public T? this[int amount] => (entries.LastOrDefault(entry => entry.from <= amount) ?? entries.FirstOrDefault())?.data;

    /// <param name="from">The smallest amount that the entry serves.</param>
    public sealed record Entry(int from, T data);
}
