using System.Collections;

namespace Tarvel;

public delegate void SetOperation<in T>(T value);

/// <summary>Edits a value in place and sends it.</summary>
public delegate void SetValueModifier<out T>(Action<T> edit);

public readonly record struct SyncSetOperation<T>(SyncDictionaryOperationType opType, int key = 0, T value = default!, int oldKey = 0);

/// <summary>
/// A set that the server owns and clients mirror. Values are identified by their hash code, also on the wire, so every process must
/// compute the same hash for a value.
/// </summary>
public class SyncSet<T>(bool isServer, bool disableElementCallbacksOnInitialSync = false)
    : SyncEntries<int, T, SyncSetOperation<T>>(isServer, disableElementCallbacksOnInitialSync),
        ICollection<T>,
        IReadOnlyCollection<T>
    where T : notnull
{
    private static readonly Logger logger = Logging.GetLogger(typeof(SyncSet<T>));

    /// <param name="typeNameHandling">Ignored: values are always serialised without their type.</param>
    public SyncSet(bool isServer, NetworkTypeNameHandling typeNameHandling, bool disableElementCallbacksOnInitialSync)
        : this(isServer, disableElementCallbacksOnInitialSync) { }

    public event SetOperation<T>? OnEntryAdded;

    public event SetOperation<T>? OnEntryRemoved;

    /// <summary>Raised on clients when a value's content has changed.</summary>
    public event SetOperation<T>? OnEntryModified;

    /// <summary>Adds a value in place of the one that has its hash code.</summary>
    public void Add(T value)
    {
        if (!TrackChanges)
            throw new InvalidOperationException("Cannot modify SyncSet in current context");
        Set(value);
    }

    public bool Remove(T value) => Drop(KeyOf(value));

    /// <summary>Removes all values. No value event is raised on either side.</summary>
    public void Clear() => Empty();

    public SetValueModifier<T> ModifyValue(T value) =>
        edit =>
        {
            var oldKey = KeyOf(value);
            edit(value);
            DirtyValue(oldKey, value);
        };

    /// <summary>Sends a value that was edited in place, and files it under its new hash code.</summary>
    public void DirtyValue(int oldHashCode, T value)
    {
        if (!TrackChanges)
            return;
        Rekey(Entries, oldHashCode, value);
        Record(
            value is NetworkSerialisable
                ? new SyncSetOperation<T>(SyncDictionaryOperationType.Modify, KeyOf(value), value, oldHashCode)
                : Entry(KeyOf(value), value)
        );
    }

    public bool Contains(T value) => Entries.ContainsKey(KeyOf(value));

    public void CopyTo(T[] array, int arrayIndex) => Entries.Values.CopyTo(array, arrayIndex);

    public Dictionary<int, T>.ValueCollection.Enumerator GetEnumerator() => Entries.Values.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => Entries.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => Entries.Values.GetEnumerator();

    private protected override SyncSetOperation<T> Cleared => new(SyncDictionaryOperationType.Clear);

    private protected override SyncSetOperation<T> Entry(int key, T value) => new(SyncDictionaryOperationType.Set, key, value);

    private protected override void ReadEntry(NetworkReader reader) => Set(Codec<T>.Value.Read(reader)!);

    private protected override void ReadChange(NetworkReader reader)
    {
        switch (reader.ReadEnum<SyncDictionaryOperationType>())
        {
            case SyncDictionaryOperationType.Set:
                reader.ReadInt32(); // the hash code, which follows from the value
                ReadEntry(reader);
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
        // A mirror that was created in this frame already holds the value under its new hash code. If it holds neither,
        // the value is created from the message.
        if (!Entries.TryGetValue(oldKey, out var value) && !Entries.TryGetValue(key, out value))
            logger.LogWarning($"Failed to modify value with key {oldKey}");
        value = RecordTypes.ReadInto(value, reader);
        Rekey(Entries, oldKey, value);
        Raise(OnEntryModified, value, static (handler, it) => handler(it));
    }

    private void Set(T value)
    {
        var key = KeyOf(value);
        Drop(key);
        Entries.Add(key, value);
        Record(Entry(key, value));
        if (RaisesElementEvents)
            Raise(OnEntryAdded, value, static (handler, it) => handler(it));
    }

    private bool Drop(int key)
    {
        if (!Entries.Remove(key, out var removed))
            return false;
        Record(new SyncSetOperation<T>(SyncDictionaryOperationType.Remove, key, removed));
        if (RaisesElementEvents)
            Raise(OnEntryRemoved, removed, static (handler, it) => handler(it));
        return true;
    }

    private protected override void Replay(SyncSetOperation<T> change)
    {
        switch (change.opType)
        {
            case SyncDictionaryOperationType.Set:
                EntriesExcludingChanges[change.key] = change.value;
                break;
            case SyncDictionaryOperationType.Remove:
                EntriesExcludingChanges.Remove(change.key);
                break;
            case SyncDictionaryOperationType.Modify:
                Rekey(EntriesExcludingChanges, change.oldKey, change.value);
                break;
            case SyncDictionaryOperationType.Clear:
                EntriesExcludingChanges.Clear();
                break;
        }
    }

    private protected override void Write(NetworkWriter writer, int key, T value) => NetworkInternal.Serialise(value, writer);

    private protected override void Write(NetworkWriter writer, SyncSetOperation<T> change)
    {
        writer.WriteEnum(change.opType);
        if (change.opType == SyncDictionaryOperationType.Clear)
            return;
        if (change.opType == SyncDictionaryOperationType.Modify)
        {
            // The content is serialised as it is now, including later changes of this frame, so the key must match that.
            writer.Write(change.oldKey);
            writer.Write(KeyOf(change.value));
            ((NetworkSerialisable)change.value).Serialise(writer);
            return;
        }
        writer.Write(change.key);
        if (change.opType == SyncDictionaryOperationType.Set)
            NetworkInternal.Serialise(change.value, writer);
    }

    private static void Rekey(Dictionary<int, T> set, int oldKey, T value)
    {
        set.Remove(oldKey);
        set[KeyOf(value)] = value;
    }

    // A string's own hash code differs from process to process.
    private static int KeyOf(T value) => value is string text ? StringHash.Of(text) : value.GetHashCode();
}

public class SyncSetString(bool isServer, bool disableElementCallbacksOnInitialSync = false)
    : SyncSet<string>(isServer, disableElementCallbacksOnInitialSync);
