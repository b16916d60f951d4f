namespace Tarvel;

public static class DictionaryExt
{
    public static V? GetOrDefault<K, V>(this IDictionary<K, V> d, K key, V? defaultValue = default) =>
        d.TryGetValue(key, out var value) ? value : defaultValue;

    public static V GetOrCreate<K, V>(this IDictionary<K, V> d, K key)
        where V : new()
    {
        if (!d.TryGetValue(key, out var value))
            d[key] = value = new V();
        return value;
    }

    /// <summary>Removes an entry only if it still has the given value.</summary>
    public static bool RemoveIfEqual<K, V>(this IDictionary<K, V> d, K key, V value) =>
        d.TryGetValue(key, out var present) && EqualityComparer<V>.Default.Equals(present, value) && d.Remove(key);

    /// <summary>Removes the matching entries. The predicate may change the dictionary; an entry that it replaces is kept.</summary>
    public static void RemoveAll<K, V>(this IDictionary<K, V> d, Func<K, V, bool> predicate)
    {
        foreach (var (key, value) in d.ToArray())
            if (predicate(key, value))
                d.RemoveIfEqual(key, value);
    }

    /// <summary>Counts up from 0 and returns the new count.</summary>
    public static int Increment<K>(this IDictionary<K, int> d, K key, int increment = 1) => d[key] = d.GetOrDefault(key) + increment;

    /// <summary>Counts down from 0 and returns the new count.</summary>
    public static int Decrement<K>(this IDictionary<K, int> d, K key, int decrement = 1) => d.Increment(key, -decrement);

    /// <summary>Counts up and returns the count before.</summary>
    public static int GetAndIncrement<K>(this IDictionary<K, int> d, K key, int increment = 1) => d.Increment(key, increment) - increment;
}
