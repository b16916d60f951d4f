using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tarvel;

/// <summary>A dictionary that does not keep its keys alive. An entry disappears with its key. Keys are compared by reference.</summary>
public sealed class WeakKeyedDictionary<K, V>
    where K : class
{
    private readonly ConditionalWeakTable<K, StrongBox<V>> table = [];

    public V this[K key]
    {
        get => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException();
        set => table.GetOrCreateValue(key).Value = value;
    }

    public void Add(K key, V value)
    {
        if (!table.TryAdd(key, new StrongBox<V>(value)))
            throw new ArgumentException("An element with the same key already exists in the dictionary.");
    }

    public bool ContainsKey(K key) => table.TryGetValue(key, out _);

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value)
    {
        var found = table.TryGetValue(key, out var box);
        value = found ? box!.Value : default;
        return found;
    }

    public bool Remove(K key) => table.Remove(key);

    public void Clear() => table.Clear();
}
