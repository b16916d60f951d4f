/*
 * Mirrors a list from a server to its clients by sending either the whole content or the edits
 * made since the last sync. On the tracking side, each edit changes internalArray and is recorded
 * in dirtyChangeList; SerialiseRecords writes those records, and setting IsDirty to false then
 * replays them onto internalArrayExcludingChanges, the state for new observers. On the receiving
 * side, DeserialiseState applies the records mostly through the same public methods, which record
 * nothing there because TrackChanges is false. The order of the records matters, since each index
 * refers to the list as the earlier records left it.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

/// <summary>
/// For a removal, the index is the one that the element had before it was removed.
/// </summary>
public delegate void ElementOperation<in T>(int index, T element);

public delegate void ElementReplacedOperation<in T>(int index, T oldElement, T newElement);

/// <summary>Edits an element in place and sends it.</summary>
public delegate void ElementModifier<out T>(Action<T> edit);

/// <summary>Edits an element in place and sends it if the edit says so.</summary>
public delegate void ElementModifierConditional<out T>(Func<T, bool> edit);

/// <summary>
/// Leads each serialised state and tells DeserialiseState what follows. After None, nothing
/// follows.
/// </summary>
public enum SyncType
{
    None = 0,
    FullState = 1,
    Changes = 2,
}

/// <summary>
/// Both ends must agree on these. A new operation needs a case in Write, ReadChange and Replay, or
/// the mirrors and the committed state drift from the server's list.
/// </summary>
public enum SyncArrayOperationType
{
    Insert = 0,
    Modify = 1,
    Replace = 2,
    Remove = 3,
    Swap = 4,
}

/// <param name="startIndex">-1 appends.</param>
/// <param name="count">The number of elements; the other index of a swap.</param>
internal readonly record struct SyncArrayOperation<T>(SyncArrayOperationType opType, int startIndex, int count, T newValue = default!);

/// <summary>An ordered list that the server owns and every client mirrors.</summary>
public class SyncArray<T> : SyncCollection, IList<T>, IReadOnlyList<T>
{
    private readonly NetworkTypeNameHandling typeNameHandling;
    /// <summary>
    /// The edits since the last commit, oldest first. A record holds a reference to its element, so
    /// an object is written with the content that it has at sending time.
    /// </summary>
    private readonly List<SyncArrayOperation<T>> dirtyChangeList = [];
    private List<T> internalArray;
    /// <summary>
    /// The content as of the last commit. It is a separate list, but it shares its element objects
    /// with internalArray.
    /// </summary>
    private List<T> internalArrayExcludingChanges = [];
    /// <summary>
    /// Makes the next sync send the whole content to everyone in place of the recorded changes. The
    /// commit after it clears this.
    /// </summary>
    private bool flushFullStateOnNextSync;

    public SyncArray(bool trackChanges, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
        : this(trackChanges, NetworkTypeNameHandling.Auto, capacity, disableElementCallbacksOnInitialSync) { }

    public SyncArray(bool trackChanges, NetworkTypeNameHandling typeNameHandling, int capacity, bool disableElementCallbacksOnInitialSync)
        : base(trackChanges, disableElementCallbacksOnInitialSync)
    {
        this.typeNameHandling = typeNameHandling;
        internalArray = new List<T>(capacity);
    }

    public event ElementOperation<T>? OnElementInserted;

    /// <summary>Raised on clients when an element's content has changed.</summary>
    public event ElementOperation<T>? OnElementModified;

    public event ElementReplacedOperation<T>? OnElementReplaced;

    public event ElementOperation<T>? OnElementRemoved;

    public int Count => internalArray.Count;

    public bool IsReadOnly => false;

    /// <summary>
    /// The setter reads the old element first, so a bad index throws before anything changes or is
    /// recorded. Setting an equal value is still recorded and raised.
    /// </summary>
    public T this[int index]
    {
        get => internalArray[index];
        set
        {
            var old = internalArray[index];
            internalArray[index] = value;
            Record(SyncArrayOperationType.Replace, index, 0, value);
            Raise(OnElementReplaced, (index, old, value), static (handler, it) => handler(it.index, it.old, it.value));
        }
    }

    public void Add(T item)
    {
        internalArray.Add(item);
        // Recorded before the event is raised, so that an edit made by a handler comes later in
        // the change list, just as it happened here. With three elements present, the record says
        // -1 and the event says 3.
        Record(SyncArrayOperationType.Insert, -1, 1, item);
        Inserted(Count - 1, item);
    }

    public void Insert(int index, T item)
    {
        internalArray.Insert(index, item);
        Record(SyncArrayOperationType.Insert, index, 1, item);
        Inserted(index, item);
    }

    public void RemoveAt(int index)
    {
        // Fetched while it is still in the list, because the event passes it on.
        var removed = internalArray[index];
        internalArray.RemoveAt(index);
        Record(SyncArrayOperationType.Remove, index, 1);
        Raise(OnElementRemoved, (index, removed), static (handler, it) => handler(it.index, it.removed));
    }

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Removes the first element that matches, if any does.</summary>
    public void RemoveOne(Predicate<T> predicate)
    {
        if (internalArray.FindIndex(predicate) is >= 0 and var index)
            RemoveAt(index);
    }

    /// <summary>Removes from the end, so that the indices in the events are those of the list at that moment.</summary>
    public void RemoveAll(Predicate<T> predicate)
    {
        // Going down also keeps the unvisited indices valid. Removing b and d from a, b, c, d
        // records a removal at 3 and then one at 1.
        for (var i = Count - 1; i >= 0; i--)
            if (predicate(internalArray[i]))
                RemoveAt(i);
    }

    public void ReplaceOne(Predicate<T> predicate, T item)
    {
        if (internalArray.FindIndex(predicate) is >= 0 and var index)
            this[index] = item;
    }

    /// <summary>Swaps two elements. No element event is raised on either side.</summary>
    public void Swap(int index1, int index2)
    {
        // The casts turn a negative index into a huge one, so one comparison covers both ends of
        // the range.
        if ((uint)index1 >= (uint)Count || (uint)index2 >= (uint)Count)
            throw new InvalidOperationException($"Cannot swap {index1} and {index2} of {Count} elements");
        Swap(internalArray, index1, index2);
        // A swap has no element count, so the second index travels in that field.
        Record(SyncArrayOperationType.Swap, index1, index2);
    }

    /// <summary>Removes all elements. The removal events are raised only on clients.</summary>
    public void Clear()
    {
        if (Count == 0)
            return;
        // Recorded first, while Count is still the number of removed elements. A client turns a
        // removal of three into single removals at 2, 1 and 0.
        Record(SyncArrayOperationType.Remove, 0, Count);
        internalArray.Clear();
    }

    /// <summary>Replaces the content with new elements. The events are raised only on clients.</summary>
    public void Fill(Func<T> createElement, int count)
    {
        // An empty array records no removal, so only the insertions are sent. A count of zero just
        // clears.
        Clear();
        for (var i = 0; i < count; i++)
        {
            var item = createElement();
            internalArray.Add(item);
            Record(SyncArrayOperationType.Insert, -1, 1, item);
        }
    }

    /// <summary>
    /// Nothing happens until the returned delegate is called. It keeps the index and not the
    /// element, so call it before anything is inserted or removed in front of that index. A struct
    /// reaches the edit as a copy, so T must be a class for the edit to last.
    /// </summary>
    public ElementModifier<T> Modify(int index) =>
        edit =>
        {
            edit(internalArray[index]);
            DirtyElement(index);
        };

    /// <summary>A modifier of the first element that matches, or null.</summary>
    public ElementModifier<T>? ModifyOne(Predicate<T> predicate) =>
        internalArray.FindIndex(predicate) is >= 0 and var index ? Modify(index) : null;

    /// <inheritdoc cref="ModifyOne"/>
    public ElementModifierConditional<T>? ModifyOneConditionally(Predicate<T> predicate) =>
        internalArray.FindIndex(predicate) is not (>= 0 and var index)
            ? null
            : edit =>
            {
                // An edit that returns false is not sent, even if it changed the element.
                if (edit(internalArray[index]))
                    DirtyElement(index);
            };

    /// <summary>Sends an element that was edited in place. A mirror keeps its object and reads the new content into it.</summary>
    public void DirtyElement(int index)
    {
        if (!TrackChanges)
            return;
        // An element that can serialise itself is sent as content only. Any other, null included,
        // is assigned to its own place, which records a replacement and raises OnElementReplaced
        // here with the same value as old and new.
        if (internalArray[index] is NetworkSerialisable)
            Record(SyncArrayOperationType.Modify, index, 0, internalArray[index]);
        else
            this[index] = internalArray[index];
    }

    public void DirtyElements(Predicate<T> predicate)
    {
        // Uses an index because DirtyElement may assign to the list, which would make an
        // enumerator throw.
        for (var i = 0; i < Count; i++)
            if (predicate(internalArray[i]))
                DirtyElement(i);
    }

    public int IndexOf(T item) => internalArray.IndexOf(item);

    public bool Contains(T item) => internalArray.Contains(item);

    public T? Find(Predicate<T> predicate) => internalArray.Find(predicate);

    /// <summary>Gets the element at an index. Returns false if the index is out of range or the element is null.</summary>
    public bool TryGetElement(int index, [MaybeNullWhen(false)] out T value)
    {
        value = default;
        if ((uint)index >= (uint)Count || internalArray[index] is not { } element)
            return false;
        value = element;
        return true;
    }

    public void CopyTo(T[] array, int arrayIndex) => internalArray.CopyTo(array, arrayIndex);

    /// <summary>
    /// Returns the list's struct enumerator, so a foreach over the array itself allocates nothing.
    /// Editing the array during the loop makes it throw.
    /// </summary>
    public List<T>.Enumerator GetEnumerator() => internalArray.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => internalArray.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => internalArray.GetEnumerator();

    public override bool IsDirty
    {
        get => flushFullStateOnNextSync || dirtyChangeList.Count > 0;
        set
        {
            // Only an edit can make the array dirty, so setting true does nothing.
            if (value)
                return;
            // Brings the committed state up to what the observers have just been sent. This must
            // come before the records are cleared.
            foreach (var change in dirtyChangeList)
                Replay(change);
            dirtyChangeList.Clear();
            flushFullStateOnNextSync = false;
        }
    }

    /// <summary>Starts recording changes. Fill the array first, so that clients get the content as one full state.</summary>
    public void StartTrackingChanges()
    {
        if (TrackChanges)
            return;
        TrackChanges = true;
        // Copied, so that later edits reach the committed state only through Replay.
        internalArrayExcludingChanges = [.. internalArray];
        flushFullStateOnNextSync = true;
        // No edit is recorded here, so the owner must be told separately that there is something
        // to send.
        ReportChange();
    }

    public override void DirtyForFullResync()
    {
        if (!TrackChanges)
            return;
        dirtyChangeList.Clear();
        // Mirrors still hold the committed content, because the pending records were dropped. With
        // a, b committed and a, b, c current, this records the removal of two elements and then
        // three insertions.
        Record(SyncArrayOperationType.Remove, 0, internalArrayExcludingChanges.Count);
        foreach (var element in internalArray)
            Record(SyncArrayOperationType.Insert, -1, 1, element);
    }

    public override void SerialiseState(NetworkWriter writer, bool isInitial) =>
        SerialiseRecords(writer, isInitial, 0, CountRecords(isInitial));

    /// <summary>
    /// With three committed elements and two pending changes, the count is 3 for a new observer and
    /// 2 for the others. While a full state is due, it is the current number of elements for both.
    /// </summary>
    internal override int CountRecords(bool isInitial) => GetFullStateToSend(isInitial)?.Count ?? dirtyChangeList.Count;

    internal override void SerialiseRecords(NetworkWriter writer, bool isInitial, int from, int count)
    {
        if (!TrackChanges)
        {
            writer.WriteEnum(SyncType.None);
        }
        else if (GetFullStateToSend(isInitial) is not { } whole)
        {
            // The range must lie within CountRecords for the same isInitial, or GetRange throws.
            Write(writer, dirtyChangeList.GetRange(from, count));
        }
        else if (from == 0)
        {
            // An empty list is written too, with no elements, so that the mirror is emptied.
            writer.WriteEnum(SyncType.FullState);
            writer.Write(whole.GetRange(0, count), typeNameHandling);
        }
        else
        {
            // A second full state would replace the first piece, so later pieces are sent as
            // appends. If 500 elements are split at 300, the receiver gets a list of 300 and then
            // 200 insertions at -1.
            Write(
                writer,
                whole
                    .GetRange(from, count)
                    .ConvertAll(static element => new SyncArrayOperation<T>(SyncArrayOperationType.Insert, -1, 1, element))
            );
        }
    }

    public override void DeserialiseState(NetworkReader reader)
    {
        switch (reader.ReadEnum<SyncType>())
        {
            case SyncType.FullState:
                // Replaces the whole list, without removal events for what it held before.
                internalArray = reader.ReadList<T>();
                if (!DisableElementCallbacksOnInitialSync)
                    for (var i = 0; i < Count; i++)
                        Inserted(i, internalArray[i]);
                InitialSyncIsDone();
                if (!DisableElementCallbacksOnInitialSync)
                    Modified();
                break;
            case SyncType.Changes:
                // Read as 16 bits, to match Write.
                var count = reader.ReadInt16();
                for (var i = 0; i < count; i++)
                    ReadChange(reader);
                // Raised once after all changes, when the list is in its final state for this
                // message.
                if (count != 0)
                    Modified();
                break;
        }
    }

    // Returns the full state to send, or null. A requested full state includes all changes so far and goes to every audience. Otherwise
    // new observers get the last committed state, because this frame's changes follow.
    private List<T>? GetFullStateToSend(bool isInitial) =>
        flushFullStateOnNextSync ? internalArray
        : isInitial ? internalArrayExcludingChanges
        : null;

    /// <summary>
    /// ReadChange must read the same fields in the same order. A removal and a swap carry no
    /// element.
    /// </summary>
    private void Write(NetworkWriter writer, List<SyncArrayOperation<T>> changes)
    {
        writer.WriteEnum(SyncType.Changes);
        // More than 32767 changes throw an OverflowException, where an unchecked cast could write
        // a negative count.
        writer.Write(checked((short)changes.Count));
        foreach (var change in changes)
        {
            writer.WriteEnum(change.opType);
            writer.Write(change.startIndex);
            writer.Write(change.count);
            if (change.opType is SyncArrayOperationType.Insert or SyncArrayOperationType.Replace)
                NetworkInternal.Serialise(change.newValue, writer, typeof(T), typeNameHandling);
            // Written without a type name, because the receiver reads it into the object that it
            // already has.
            if (change.opType == SyncArrayOperationType.Modify)
                ((NetworkSerialisable)change.newValue!).Serialise(writer);
        }
    }

    private void ReadChange(NetworkReader reader)
    {
        var opType = reader.ReadEnum<SyncArrayOperationType>();
        var start = reader.ReadInt32();
        var count = reader.ReadInt32();
        switch (opType)
        {
            case SyncArrayOperationType.Insert:
                var inserted = Codec<T>.Value.Read(reader)!;
                for (var i = 0; i < count; i++)
                {
                    // Add and Insert also raise the insertion event, with the real index in place
                    // of -1.
                    if (start == -1)
                        Add(inserted);
                    else
                        Insert(start + i, inserted);
                }
                break;
            case SyncArrayOperationType.Modify:
                // Stored back because a struct element would be read into a copy.
                internalArray[start] = RecordTypes.ReadInto(internalArray[start], reader);
                Raise(OnElementModified, (start, element: internalArray[start]), static (handler, it) => handler(it.start, it.element));
                break;
            case SyncArrayOperationType.Replace:
                this[start] = Codec<T>.Value.Read(reader)!;
                break;
            case SyncArrayOperationType.Remove:
                // Goes down from the last, so that the elements still to be removed keep their
                // indices. A start of 1 and a count of 3 remove 3, 2 and 1.
                for (var i = count - 1; i >= 0; i--)
                    RemoveAt(start + i);
                break;
            case SyncArrayOperationType.Swap:
                Swap(internalArray, start, count);
                break;
        }
    }

    /// <summary>
    /// Does to the committed state what ReadChange does to a mirror, but without events. The
    /// results must match, since a new observer starts from the committed state and then receives
    /// the same changes as everyone else.
    /// </summary>
    private void Replay(SyncArrayOperation<T> change)
    {
        switch (change.opType)
        {
            case SyncArrayOperationType.Insert when change.startIndex == -1:
                internalArrayExcludingChanges.Add(change.newValue);
                break;
            case SyncArrayOperationType.Insert:
                internalArrayExcludingChanges.Insert(change.startIndex, change.newValue);
                break;
            case SyncArrayOperationType.Replace or SyncArrayOperationType.Modify:
                // For a modified element, this is normally the object that is there already.
                internalArrayExcludingChanges[change.startIndex] = change.newValue;
                break;
            case SyncArrayOperationType.Remove:
                internalArrayExcludingChanges.RemoveRange(change.startIndex, change.count);
                break;
            case SyncArrayOperationType.Swap:
                Swap(internalArrayExcludingChanges, change.startIndex, change.count);
                break;
        }
    }

    private void Record(SyncArrayOperationType opType, int start, int count, T value = default!)
    {
        // This lets a mirror apply received changes through the public methods without queuing
        // them to be sent again.
        if (!TrackChanges)
            return;
        dirtyChangeList.Add(new SyncArrayOperation<T>(opType, start, count, value));
        ReportChange();
    }

    /// <summary>
    /// The values travel in a tuple, so the static lambda captures nothing.
    /// </summary>
    private void Inserted(int index, T element) =>
        Raise(OnElementInserted, (index, element), static (handler, it) => handler(it.index, it.element));

    private static void Swap(List<T> list, int index1, int index2) => (list[index1], list[index2]) = (list[index2], list[index1]);
}

/// <summary>
/// This and the variants below pass isServer on as trackChanges, so that only the server records
/// edits. Their element types cannot be derived from, so no type names are needed with the
/// elements.
/// </summary>
public class SyncArrayBool(bool isServer, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
    : SyncArray<bool>(isServer, NetworkTypeNameHandling.None, capacity, disableElementCallbacksOnInitialSync);

public class SyncArrayInt(bool isServer, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
    : SyncArray<int>(isServer, NetworkTypeNameHandling.None, capacity, disableElementCallbacksOnInitialSync);

public class SyncArrayUint(bool isServer, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
    : SyncArray<uint>(isServer, NetworkTypeNameHandling.None, capacity, disableElementCallbacksOnInitialSync);

public class SyncArrayFloat(bool isServer, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
    : SyncArray<float>(isServer, NetworkTypeNameHandling.None, capacity, disableElementCallbacksOnInitialSync);

public class SyncArrayString(bool isServer, int capacity = 0, bool disableElementCallbacksOnInitialSync = false)
    : SyncArray<string>(isServer, NetworkTypeNameHandling.None, capacity, disableElementCallbacksOnInitialSync);
