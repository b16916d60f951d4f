using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public delegate void DictionaryOperation<in K, in V>(K key, V value);

public delegate void DictionaryReplaceOperation<in K, in V>(K key, V oldValue, V newValue);

/// <summary>Edits a value in place and sends it.</summary>
public delegate void DictionaryValueModifier<out V>(Action<V> edit);

public enum SyncDictionaryOperationType
{
    Set = 0,
    Remove = 1,
    Modify = 2,
    Clear = 3,
}

public readonly record struct SyncDictionaryOperation<K, V>(SyncDictionaryOperationType opType, K key, V value);

/// <summary>A map that the server owns and every client mirrors. Only the server's may be changed.</summary>
public class SyncDictionary<K, V>(bool isServer, bool disableElementCallbacksOnInitialSync = false)
    : SyncEntries<K, V, SyncDictionaryOperation<K, V>>(isServer, disableElementCallbacksOnInitialSync),
        IDictionary<K, V>,
        IReadOnlyDictionary<K, V>
    where K : notnull
{
    public event DictionaryOperation<K, V>? OnEntryAdded;

    public event DictionaryOperation<K, V>? OnEntryRemoved;

    public event DictionaryReplaceOperation<K, V>? OnEntryReplaced;

    public event DictionaryOperation<K, V>? OnEntryModified;

    public Dictionary<K, V>.KeyCollection Keys => Entries.Keys;

    public Dictionary<K, V>.ValueCollection Values => Entries.Values;

    IEnumerable<K> IReadOnlyDictionary<K, V>.Keys => Keys;

    IEnumerable<V> IReadOnlyDictionary<K, V>.Values => Values;

    ICollection<K> IDictionary<K, V>.Keys => Keys;

    ICollection<V> IDictionary<K, V>.Values => Values;

    public V this[K key]
    {
        get => Entries[key];
        set => Add(key, value);
    }

    /// <summary>Adds an entry, or replaces the one that the key has.</summary>
    public void Add(K key, V value)
    {
        CheckMayChange();
        Set(key, value);
    }

    public bool Remove(K key)
    {
        CheckMayChange();
        return Drop(key);
    }

    /// <summary>Removes all entries. No entry event is raised on either side.</summary>
    public void Clear()
    {
        CheckMayChange();
        Empty();
    }

    /// <summary>A modifier of the value under a key, which does nothing when there is none.</summary>
    public DictionaryValueModifier<V> ModifyValue(K key)
    {
        CheckMayChange();
        return edit =>
        {
            if (!Entries.TryGetValue(key, out var value))
                return;
            edit(value);
            DirtyValue(key);
            if (RaisesElementEvents)
                Modified(key, value);
        };
    }

    /// <summary>Sends a value that was edited in place. A mirror keeps its object and reads the new content into it.</summary>
    public void DirtyValue(K key)
    {
        if (!Entries.TryGetValue(key, out var value))
            return;
        Record(
            new(
                value is NetworkSerialisable and not ValueType ? SyncDictionaryOperationType.Modify : SyncDictionaryOperationType.Set,
                key,
                value
            )
        );
    }

    public bool ContainsKey(K key) => Entries.ContainsKey(key);

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value) => Entries.TryGetValue(key, out value);

    public Dictionary<K, V>.Enumerator GetEnumerator() => Entries.GetEnumerator();

    IEnumerator<KeyValuePair<K, V>> IEnumerable<KeyValuePair<K, V>>.GetEnumerator() => Entries.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => Entries.GetEnumerator();

    // LINQ calls these for ToList, ToArray and Contains, so they must work.
    void ICollection<KeyValuePair<K, V>>.Add(KeyValuePair<K, V> pair) => Add(pair.Key, pair.Value);

    bool ICollection<KeyValuePair<K, V>>.Remove(KeyValuePair<K, V> pair)
    {
        CheckMayChange();
        return Entries.Contains(pair) && Remove(pair.Key);
    }

    bool ICollection<KeyValuePair<K, V>>.Contains(KeyValuePair<K, V> pair) => Entries.Contains(pair);

    void ICollection<KeyValuePair<K, V>>.CopyTo(KeyValuePair<K, V>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<K, V>>)Entries).CopyTo(array, arrayIndex);

    private protected override SyncDictionaryOperation<K, V> Cleared => new(SyncDictionaryOperationType.Clear, default!, default!);

    private protected override SyncDictionaryOperation<K, V> Entry(K key, V value) => new(SyncDictionaryOperationType.Set, key, value);

    private protected override void ReadEntry(NetworkReader reader) => Set(Codec<K>.Value.Read(reader)!, Codec<V>.Value.Read(reader)!);

    private protected override void ReadChange(NetworkReader reader)
    {
        switch (reader.ReadEnum<SyncDictionaryOperationType>())
        {
            case SyncDictionaryOperationType.Set:
                ReadEntry(reader);
                break;
            case SyncDictionaryOperationType.Remove:
                Drop(Codec<K>.Value.Read(reader)!);
                break;
            case SyncDictionaryOperationType.Modify:
                var key = Codec<K>.Value.Read(reader)!;
                Entries[key] = RecordTypes.ReadInto(Entries.GetValueOrDefault(key), reader);
                Modified(key, Entries[key]);
                break;
            case SyncDictionaryOperationType.Clear:
                Empty();
                break;
        }
    }

    private void Set(K key, V value)
    {
        var isKnown = Entries.TryGetValue(key, out var old);
        Entries[key] = value;
        Record(Entry(key, value));
        if (!RaisesElementEvents)
            return;
        if (isKnown)
            Raise(OnEntryReplaced, (key, old: old!, value), static (handler, it) => handler(it.key, it.old, it.value));
        else
            Raise(OnEntryAdded, (key, value), static (handler, it) => handler(it.key, it.value));
    }

    private bool Drop(K key)
    {
        if (!Entries.Remove(key, out var removed))
            return false;
        Record(new(SyncDictionaryOperationType.Remove, key, removed));
        if (RaisesElementEvents)
            Raise(OnEntryRemoved, (key, removed), static (handler, it) => handler(it.key, it.removed));
        return true;
    }

    private void Modified(K key, V value) => Raise(OnEntryModified, (key, value), static (handler, it) => handler(it.key, it.value));

    private protected override void Replay(SyncDictionaryOperation<K, V> change)
    {
        switch (change.opType)
        {
            case SyncDictionaryOperationType.Set or SyncDictionaryOperationType.Modify:
                EntriesExcludingChanges[change.key] = change.value;
                break;
            case SyncDictionaryOperationType.Remove:
                EntriesExcludingChanges.Remove(change.key);
                break;
            case SyncDictionaryOperationType.Clear:
                EntriesExcludingChanges.Clear();
                break;
        }
    }

    private protected override void Write(NetworkWriter writer, SyncDictionaryOperation<K, V> change)
    {
        writer.WriteEnum(change.opType);
        switch (change.opType)
        {
            case SyncDictionaryOperationType.Set:
                Write(writer, change.key, change.value);
                break;
            case SyncDictionaryOperationType.Remove:
                NetworkInternal.Serialise(change.key, writer);
                break;
            case SyncDictionaryOperationType.Modify:
                NetworkInternal.Serialise(change.key, writer);
                ((NetworkSerialisable)change.value!).Serialise(writer);
                break;
        }
    }

    private protected override void Write(NetworkWriter writer, K key, V value)
    {
        NetworkInternal.Serialise(key, writer);
        NetworkInternal.Serialise(value, writer);
    }

    private void CheckMayChange()
    {
        if (!TrackChanges)
            throw new InvalidOperationException("Cannot modify SyncDictionary in current context");
    }
}
