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

internal readonly record struct SyncDictionaryOperation<K, V>(SyncDictionaryOperationType opType, K key, V value);

/// <summary>A map that the server owns and every client mirrors. Only the server's may be changed.</summary>
public class SyncDictionary<K, V>(bool isServer, bool disableElementCallbacksOnInitialSync = false)
    : SyncCollection(isServer, disableElementCallbacksOnInitialSync), IReadOnlyDictionary<K, V> where K : notnull
{
    private readonly Dictionary<K, V> internalDictionary = [], internalDictionaryExcludingChanges = [];
    private readonly List<SyncDictionaryOperation<K, V>> dirtyChangeList = [];

    public event DictionaryOperation<K, V>? OnEntryAdded;

    public event DictionaryOperation<K, V>? OnEntryRemoved;

    public event DictionaryReplaceOperation<K, V>? OnEntryReplaced;

    public event DictionaryOperation<K, V>? OnEntryModified;

    public int Count => internalDictionary.Count;

    public bool IsReadOnly => !TrackChanges;

    public Dictionary<K, V>.KeyCollection Keys => internalDictionary.Keys;

    public Dictionary<K, V>.ValueCollection Values => internalDictionary.Values;

    IEnumerable<K> IReadOnlyDictionary<K, V>.Keys => Keys;

    IEnumerable<V> IReadOnlyDictionary<K, V>.Values => Values;

    public V this[K key]
    {
        get => internalDictionary[key];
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

    /// <summary>Empties the map. No side hears of the single entries.</summary>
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
            if (!internalDictionary.TryGetValue(key, out var value)) return;
            edit(value);
            DirtyValue(key);
            if (TellsElements) Modified(key, value);
        };
    }

    /// <summary>Sends a value that was edited in place. A mirror keeps its object and reads the new content into it.</summary>
    public void DirtyValue(K key)
    {
        if (!internalDictionary.TryGetValue(key, out var value)) return;
        Record(value is NetworkSerialisable and not ValueType ? SyncDictionaryOperationType.Modify : SyncDictionaryOperationType.Set, key, value);
    }

    public bool ContainsKey(K key) => internalDictionary.ContainsKey(key);

    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value) => internalDictionary.TryGetValue(key, out value);

    public Dictionary<K, V>.Enumerator GetEnumerator() => internalDictionary.GetEnumerator();

    IEnumerator<KeyValuePair<K, V>> IEnumerable<KeyValuePair<K, V>>.GetEnumerator() => internalDictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => internalDictionary.GetEnumerator();

    public override bool IsDirty
    {
        get => dirtyChangeList.Count > 0;
        set
        {
            if (value) return;
            foreach (var change in dirtyChangeList) Replay(change);
            dirtyChangeList.Clear();
        }
    }

    public override void DirtyForFullResync()
    {
        dirtyChangeList.Clear();
        Record(SyncDictionaryOperationType.Clear);
        foreach (var (key, value) in internalDictionary) Record(SyncDictionaryOperationType.Set, key, value);
    }

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => SerialiseRecords(writer, isInitial, 0, CountRecords(isInitial));

    internal override int CountRecords(bool isInitial) => isInitial ? internalDictionaryExcludingChanges.Count : dirtyChangeList.Count;

    internal override void SerialiseRecords(NetworkWriter writer, bool isInitial, int from, int count)
    {
        var isWhole = isInitial && from == 0;
        writer.Write(isWhole);
        writer.Write(checked((short)count));
        if (!isInitial)
        {
            foreach (var change in dirtyChangeList.GetRange(from, count)) Write(writer, change);
            return;
        }
        foreach (var (key, value) in internalDictionaryExcludingChanges.Skip(from).Take(count))
        {
            if (!isWhole) writer.WriteEnum(SyncDictionaryOperationType.Set);
            Write(writer, key, value);
        }
    }

    public override void DeserialiseState(NetworkReader reader)
    {
        var isWhole = reader.ReadBoolean();
        var count = reader.ReadInt16();
        for (var i = 0; i < count; i++)
        {
            if (isWhole) Set(Codec<K>.Value.Read(reader)!, Codec<V>.Value.Read(reader)!);
            else ReadChange(reader);
        }
        if (isWhole) InitialSyncIsDone();
        if (count != 0 && !(isWhole && DisableElementCallbacksOnInitialSync)) Modified();
    }

    private void ReadChange(NetworkReader reader)
    {
        switch (reader.ReadEnum<SyncDictionaryOperationType>())
        {
            case SyncDictionaryOperationType.Set:
                Set(Codec<K>.Value.Read(reader)!, Codec<V>.Value.Read(reader)!);
                break;
            case SyncDictionaryOperationType.Remove:
                Drop(Codec<K>.Value.Read(reader)!);
                break;
            case SyncDictionaryOperationType.Modify:
                var key = Codec<K>.Value.Read(reader)!;
                internalDictionary[key] = RecordTypes.ReadInto(internalDictionary.GetValueOrDefault(key), reader);
                Modified(key, internalDictionary[key]);
                break;
            case SyncDictionaryOperationType.Clear:
                Empty();
                break;
        }
    }

    private void Set(K key, V value)
    {
        var isKnown = internalDictionary.TryGetValue(key, out var old);
        internalDictionary[key] = value;
        Record(SyncDictionaryOperationType.Set, key, value);
        if (!TellsElements) return;
        if (isKnown) Raise(OnEntryReplaced, (key, old: old!, value), static (handler, it) => handler(it.key, it.old, it.value));
        else Raise(OnEntryAdded, (key, value), static (handler, it) => handler(it.key, it.value));
    }

    private bool Drop(K key)
    {
        if (!internalDictionary.Remove(key, out var removed)) return false;
        Record(SyncDictionaryOperationType.Remove, key);
        if (TellsElements) Raise(OnEntryRemoved, (key, removed), static (handler, it) => handler(it.key, it.removed));
        return true;
    }

    private void Empty()
    {
        internalDictionary.Clear();
        Record(SyncDictionaryOperationType.Clear);
    }

    private void Modified(K key, V value) => Raise(OnEntryModified, (key, value), static (handler, it) => handler(it.key, it.value));

    private void Replay(SyncDictionaryOperation<K, V> change)
    {
        switch (change.opType)
        {
            case SyncDictionaryOperationType.Set or SyncDictionaryOperationType.Modify:
                internalDictionaryExcludingChanges[change.key] = change.value;
                break;
            case SyncDictionaryOperationType.Remove:
                internalDictionaryExcludingChanges.Remove(change.key);
                break;
            case SyncDictionaryOperationType.Clear:
                internalDictionaryExcludingChanges.Clear();
                break;
        }
    }

    private static void Write(NetworkWriter writer, SyncDictionaryOperation<K, V> change)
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

    private static void Write(NetworkWriter writer, K key, V value)
    {
        NetworkInternal.Serialise(key, writer);
        NetworkInternal.Serialise(value, writer);
    }

    private void Record(SyncDictionaryOperationType opType, K key = default!, V value = default!)
    {
        if (TrackChanges) dirtyChangeList.Add(new SyncDictionaryOperation<K, V>(opType, key, value));
    }

    private void CheckMayChange()
    {
        if (!TrackChanges) throw new InvalidOperationException("Cannot modify SyncDictionary in current context");
    }
}
