namespace Tarvel;

/// <summary>
/// The base of synchronised dictionaries and sets. It keeps the current entries, the entries that clients know, and the changes
/// between them. Observers get the changes, and new ones the full state.
/// </summary>
public abstract class SyncEntries<K, V, TChange> : SyncCollection
    where K : notnull
{
    private readonly List<TChange> dirtyChangeList = [];

    private protected SyncEntries(bool isServer, bool disableElementCallbacksOnInitialSync)
        : base(isServer, disableElementCallbacksOnInitialSync) { }

    public int Count => Entries.Count;

    public bool IsReadOnly => !TrackChanges;

    private protected Dictionary<K, V> Entries { get; } = [];

    private protected Dictionary<K, V> EntriesExcludingChanges { get; } = [];

    public override bool IsDirty
    {
        get => dirtyChangeList.Count > 0;
        set
        {
            if (value)
                return;
            foreach (var change in dirtyChangeList)
                Replay(change);
            dirtyChangeList.Clear();
        }
    }

    public override void DirtyForFullResync()
    {
        dirtyChangeList.Clear();
        Record(Cleared);
        foreach (var (key, value) in Entries)
            Record(Entry(key, value));
    }

    public override void SerialiseState(NetworkWriter writer, bool isInitial) =>
        SerialiseRecords(writer, isInitial, 0, CountRecords(isInitial));

    internal override int CountRecords(bool isInitial) => isInitial ? EntriesExcludingChanges.Count : dirtyChangeList.Count;

    internal override void SerialiseRecords(NetworkWriter writer, bool isInitial, int from, int count)
    {
        var isWhole = isInitial && from == 0;
        writer.Write(isWhole);
        writer.Write(checked((short)count));
        if (!isInitial)
        {
            foreach (var change in dirtyChangeList.GetRange(from, count))
                Write(writer, change);
            return;
        }
        foreach (var (key, value) in EntriesExcludingChanges.Skip(from).Take(count))
        {
            if (isWhole)
                Write(writer, key, value);
            else
                Write(writer, Entry(key, value));
        }
    }

    public override void DeserialiseState(NetworkReader reader)
    {
        var isWhole = reader.ReadBoolean();
        var count = reader.ReadInt16();
        for (var i = 0; i < count; i++)
        {
            if (isWhole)
                ReadEntry(reader);
            else
                ReadChange(reader);
        }
        if (isWhole)
            InitialSyncIsDone();
        if (count != 0 && !(isWhole && DisableElementCallbacksOnInitialSync))
            Modified();
    }

    private protected void Record(TChange change)
    {
        if (!TrackChanges)
            return;
        dirtyChangeList.Add(change);
        ReportChange();
    }

    private protected void Empty()
    {
        Entries.Clear();
        Record(Cleared);
    }

    /// <summary>The change that empties a mirror.</summary>
    private protected abstract TChange Cleared { get; }

    /// <summary>The change that gives a mirror an entry.</summary>
    private protected abstract TChange Entry(K key, V value);

    /// <summary>Applies a change to the entries that clients know.</summary>
    private protected abstract void Replay(TChange change);

    private protected abstract void Write(NetworkWriter writer, TChange change);

    /// <summary>Writes an entry as part of the full state.</summary>
    private protected abstract void Write(NetworkWriter writer, K key, V value);

    private protected abstract void ReadEntry(NetworkReader reader);

    private protected abstract void ReadChange(NetworkReader reader);
}
