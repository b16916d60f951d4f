using System.Runtime.CompilerServices;

namespace Engine.UI;

/// <summary>A list whose items are written in place, for data that is refilled every frame.</summary>
internal struct GrowingArray<T>(int capacity)
{
    private T[] items = new T[capacity];

    public int Count { get; private set; }

    public readonly Span<T> Items => items.AsSpan(0, Count);

    public readonly ref T this[int index] => ref items[index];

    /// <summary>Appends <paramref name="count"/> items and returns them. They are not cleared and may hold old data.</summary>
    public Span<T> Add(int count)
    {
        var first = Count;
        Count += count;
        if (Count > items.Length)
            Array.Resize(ref items, Math.Max(Count, items.Length * 2));
        return items.AsSpan(first, count);
    }

    public void Add(in T item) => Add(1)[0] = item;

    public void Clear() => Shorten(0);

    /// <summary>Removes all items after the first <paramref name="count"/>.</summary>
    public void Shorten(int count)
    {
        // Stale references would keep textures alive.
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Items[count..].Clear();
        Count = count;
    }
}
