using System.Collections;

namespace Tarvel;

public delegate void SetOperation<in T>(T value);

/// <summary>Edits a value in place and sends it.</summary>
public delegate void SetValueModifier<out T>(Action<T> edit);

internal readonly record struct SyncSetOperation<T>(SyncDictionaryOperationType opType, int key = 0, T value = default!, int oldKey = 0);

/// <summary>
/// A set that the server owns and every client mirrors. Values are told apart by their hash code, on the wire too, so it
/// has to be a function of the value that every process computes alike.
/// </summary>
public class SyncSet<T>(bool isServer, bool disableElementCallbacksOnInitialSync = false)
    : SyncCollection(isServer, disableElementCallbacksOnInitialSync), IReadOnlyCollection<T> where T : notnull
{
    private static readonly Logger logger = Logging.GetLogger(typeof(SyncSet<T>));

    private readonly Dictionary<int, T> internalSet = [], internalSetExcludingChanges = [];
    private readonly List<SyncSetOperation<T>> dirtyChangeList = [];

    /// <param name="typeNameHandling">Values travel without their type, whatever is asked for.</param>
    public SyncSet(bool isServer, NetworkTypeNameHandling typeNameHandling, bool disableElementCallbacksOnInitialSync)
        : this(isServer, disableElementCallbacksOnInitialSync) { }

    public event SetOperation<T>? OnEntryAdded;

    public event SetOperation<T>? OnEntryRemoved;

    /// <summary>A value has new content. Only where changes arrive.</summary>
    public event SetOperation<T>? OnEntryModified;

    public int Count => internalSet.Count;

    public bool IsReadOnly => !TrackChanges;

    /// <summary>Adds a value in place of the one that has its hash code.</summary>
    public void Add(T value)
    {
        if (!TrackChanges) throw new InvalidOperationException("Cannot modify SyncSet in current context");
        Set(value);
    }

    public bool Remove(T value) => Drop(KeyOf(value));

    /// <summary>Empties the set. No side hears of the single values.</summary>
    public void Clear()
    {
        internalSet.Clear();
        Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Clear));
    }

    public SetValueModifier<T> ModifyValue(T value) => edit =>
    {
        var oldKey = KeyOf(value);
        edit(value);
        DirtyValue(oldKey, value);
    };

    /// <summary>Sends a value that was edited in place, and files it under its new hash code.</summary>
    public void DirtyValue(int oldHashCode, T value)
    {
        if (!TrackChanges) return;
        Refile(internalSet, oldHashCode, value);
        Record(value is NetworkSerialisable
            ? new SyncSetOperation<T>(SyncDictionaryOperationType.Modify, KeyOf(value), value, oldHashCode)
            : new SyncSetOperation<T>(SyncDictionaryOperationType.Set, KeyOf(value), value));
    }

    public bool Contains(T value) => internalSet.ContainsKey(KeyOf(value));

    public void CopyTo(T[] array, int arrayIndex) => internalSet.Values.CopyTo(array, arrayIndex);

    public Dictionary<int, T>.ValueCollection.Enumerator GetEnumerator() => internalSet.Values.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => internalSet.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => internalSet.Values.GetEnumerator();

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
        Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Clear));
        foreach (var (key, value) in internalSet) Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Set, key, value));
    }

    public override void SerialiseState(NetworkWriter writer, bool isInitial) => SerialiseRecords(writer, isInitial, 0, CountRecords(isInitial));

    internal override int CountRecords(bool isInitial) => isInitial ? internalSetExcludingChanges.Count : dirtyChangeList.Count;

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
        foreach (var (key, value) in internalSetExcludingChanges.Skip(from).Take(count))
        {
            if (isWhole) NetworkInternal.Serialise(value, writer);
            else Write(writer, new SyncSetOperation<T>(SyncDictionaryOperationType.Set, key, value));
        }
    }

    public override void DeserialiseState(NetworkReader reader)
    {
        var isWhole = reader.ReadBoolean();
        var count = reader.ReadInt16();
        for (var i = 0; i < count; i++)
        {
            if (isWhole) Set(Codec<T>.Value.Read(reader)!);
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
                reader.ReadInt32(); // the value has its hash code itself
                Set(Codec<T>.Value.Read(reader)!);
                break;
            case SyncDictionaryOperationType.Remove:
                Drop(reader.ReadInt32());
                break;
            case SyncDictionaryOperationType.Modify:
                ReadModified(reader.ReadInt32(), reader.ReadInt32(), reader);
                break;
            case SyncDictionaryOperationType.Clear:
                Clear();
                break;
        }
    }

    private void ReadModified(int oldKey, int key, NetworkReader reader)
    {
        // A mirror that is new in this frame got the value with its new content already, so under its new hash code. Where
        // another value had that code until this frame, it lacks this one, and makes it from what follows.
        if (!internalSet.TryGetValue(oldKey, out var value) && !internalSet.TryGetValue(key, out value)) logger.LogWarning($"Failed to modify value with key {oldKey}");
        value = RecordTypes.ReadInto(value, reader);
        Refile(internalSet, oldKey, value);
        Raise(OnEntryModified, value, static (handler, it) => handler(it));
    }

    private void Set(T value)
    {
        var key = KeyOf(value);
        Drop(key);
        internalSet.Add(key, value);
        Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Set, key, value));
        if (TellsElements) Raise(OnEntryAdded, value, static (handler, it) => handler(it));
    }

    private bool Drop(int key)
    {
        if (!internalSet.Remove(key, out var removed)) return false;
        Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Remove, key, removed));
        if (TellsElements) Raise(OnEntryRemoved, removed, static (handler, it) => handler(it));
        return true;
    }

    private void Replay(SyncSetOperation<T> change)
    {
        switch (change.opType)
        {
            case SyncDictionaryOperationType.Set:
                internalSetExcludingChanges[change.key] = change.value;
                break;
            case SyncDictionaryOperationType.Remove:
                internalSetExcludingChanges.Remove(change.key);
                break;
            case SyncDictionaryOperationType.Modify:
                Refile(internalSetExcludingChanges, change.oldKey, change.value);
                break;
            case SyncDictionaryOperationType.Clear:
                internalSetExcludingChanges.Clear();
                break;
        }
    }

    private static void Write(NetworkWriter writer, SyncSetOperation<T> change)
    {
        writer.WriteEnum(change.opType);
        if (change.opType == SyncDictionaryOperationType.Clear) return;
        if (change.opType == SyncDictionaryOperationType.Modify)
        {
            // The content travels as it is now, after later changes of the same frame, and the key has to fit it.
            writer.Write(change.oldKey);
            writer.Write(KeyOf(change.value));
            ((NetworkSerialisable)change.value).Serialise(writer);
            return;
        }
        writer.Write(change.key);
        if (change.opType == SyncDictionaryOperationType.Set) NetworkInternal.Serialise(change.value, writer);
    }

    private void Record(SyncSetOperation<T> change)
    {
        if (TrackChanges) dirtyChangeList.Add(change);
    }

    private static void Refile(Dictionary<int, T> set, int oldKey, T value)
    {
        set.Remove(oldKey);
        set[KeyOf(value)] = value;
    }

    // A string's own hash code differs from process to process.
    private static int KeyOf(T value) => value is string text ? StringHash.Of(text) : value.GetHashCode();
}

public class SyncSetString(bool isServer, bool disableElementCallbacksOnInitialSync = false) : SyncSet<string>(isServer, disableElementCallbacksOnInitialSync);
