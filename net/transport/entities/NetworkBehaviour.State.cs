namespace Tarvel;

/// <content>The containers of a behaviour, and its state on the wire.</content>
public abstract partial class NetworkBehaviour
{
    private const int EndOfContainers = -1;

    // The largest piece of state, which leaves room for the message header.
    private const int MaxFragmentSize = Packets.NETWORK_RECEIVE_BUFFER_SIZE - 32;
    private const int MaxUnseenChanges = 30000;

    private readonly Dictionary<int, AutoSyncable> containersById = [];
    private List<AutoSyncable>? containers;

    /// <summary>The containers in the order in which they are written.</summary>
    public IReadOnlyList<AutoSyncable> AutoSyncableFields => Containers;

    // Found at first use, when constructors and initialisers have filled the fields.
    private List<AutoSyncable> Containers
    {
        get
        {
            if (containers is not null)
                return containers;
            containers = [];
            Discover(this);
            return containers;
        }
    }

    /// <summary>Makes the server check this behaviour's entity for changes in its next frame.</summary>
    internal void ReportChange() => NetworkEntity?.MayHaveChanges = true;

    /// <summary>Registers the container fields of another object with this behaviour.</summary>
    public void RegisterAutoSyncables(object container)
    {
        _ = Containers;
        Discover(container);
    }

    public void RegisterAutoSyncable(string syncId, AutoSyncable container)
    {
        _ = Containers;
        Register(container, new AutoSyncableInfo(StringHash.Of(syncId), syncId, GetType().Name, NetworkSyncTarget.OwnerAndOthers));
    }

    /// <summary>An array for a field of this behaviour, which records changes on the server's half.</summary>
    public SyncArray<T> CreateSyncArray<T>(int initialSize = 0) =>
        new(IsServer, NetworkTypeNameHandling.Auto, initialSize, disableElementCallbacksOnInitialSync: false);

    /// <summary>Writes what an audience gets: everything at first, later what has changed.</summary>
    public void SerialiseAll(NetworkWriter writer, bool isInitial, NetworkSyncTarget syncTarget)
    {
        if (isInitial)
            Logger.Log($"Writing initial state for {GetType().FullName} {Clock.Frame}");
        foreach (var container in Containers)
        {
            if (!MustSend(container, syncTarget, isInitial))
                continue;
            var info = container.syncableInfo;
            if (container.IsDirty)
                Logger.Log($"AutoSyncable {info.syncContainer}.{info.syncIdString} isDirty: True");
            else
                Logger.Log($"Writing AutoSyncable {info.syncContainer}.{info.syncIdString} initial state. SyncHash: {info.syncIdHash}");
            writer.Write(container.syncableInfo.syncIdHash);
            container.SerialiseState(writer, isInitial);
        }
        writer.Write(EndOfContainers);
        SerialiseOwnState(writer, isInitial);
    }

    /// <summary>
    /// Writes the state as fragments that each fit into a message and are applied in order. Usually there is one.
    /// </summary>
    internal List<PooledNetworkWriter> SerialiseFragments(bool isInitial, NetworkSyncTarget syncTarget)
    {
        if (Containers.TrueForAll(container => container.CountRecords(isInitial) <= short.MaxValue))
        {
            var whole = PooledNetworkWriter.Get();
            SerialiseAll(whole, isInitial, syncTarget);
            if (whole.Position <= MaxFragmentSize)
                return [whole];
            whole.Release();
        }
        return SerialiseInParts(isInitial, syncTarget);
    }

    /// <summary>Splits a large state between its containers, and a large container between its elements or changes.</summary>
    private List<PooledNetworkWriter> SerialiseInParts(bool isInitial, NetworkSyncTarget syncTarget)
    {
        var fragments = new List<PooledNetworkWriter>();
        foreach (var container in Containers)
            if (MustSend(container, syncTarget, isInitial))
                AddRecords(container, 0, container.CountRecords(isInitial));
        TryAdd(
            1,
            fragment =>
            {
                fragment.Write(EndOfContainers);
                SerialiseOwnState(fragment, isInitial);
            }
        );
        return fragments;

        void AddRecords(AutoSyncable container, int from, int count)
        {
            var fits = TryAdd(
                count,
                fragment =>
                {
                    fragment.Write(container.syncableInfo.syncIdHash);
                    container.SerialiseRecords(fragment, isInitial, from, count);
                    fragment.Write(EndOfContainers);
                    fragment.Write(false);
                }
            );
            if (fits)
                return;
            AddRecords(container, from, count / 2);
            AddRecords(container, from + count / 2, count - count / 2);
        }

        bool TryAdd(int records, Action<NetworkWriter> write)
        {
            if (records > short.MaxValue)
                return false;
            var fragment = PooledNetworkWriter.Get();
            write(fragment);
            var size = fragment.Position;
            if (size <= MaxFragmentSize)
            {
                fragments.Add(fragment);
                return true;
            }
            fragment.Release();
            if (records > 1)
                return false;
            throw new StateTooLargeException(
                $"Failed to write syncable state update for behaviour {SyncId} as it is too large ({size} > {MaxFragmentSize})"
            );
        }
    }

    /// <summary>Commits the changes of containers without observers, before they exceed what one change list can hold.</summary>
    internal void CommitUnseen()
    {
        foreach (var container in Containers)
            if (container.CountRecords(isInitial: false) > MaxUnseenChanges)
                container.IsDirty = false;
    }

    /// <summary>Reads and applies what <see cref="SerialiseAll"/> wrote.</summary>
    public void DeserialiseAll(NetworkReader reader)
    {
        _ = Containers;
        while (reader.ReadInt32() is var id and not EndOfContainers)
        {
            Logger.Log($"{GetType().Name}: Reading AutoSyncable {id}");
            // States have no length prefix, so nothing after an unknown one can be read.
            if (!containersById.TryGetValue(id, out var container))
                throw new InvalidDataException(
                    $"Could not find AutoSyncable. NetworkBehaviour: {GetType().Name}. AutoSyncable Id: {id} Not deserialising."
                );
            container.DeserialiseState(reader);
        }
        if (reader.ReadBoolean())
            DeserialiseState(reader);
    }

    private void SerialiseOwnState(NetworkWriter writer, bool isInitial)
    {
        var isPresent = isInitial || IsManualStateDirty;
        writer.Write(isPresent);
        if (isPresent)
            SerialiseState(writer, isInitial);
    }

    private static bool MustSend(AutoSyncable container, NetworkSyncTarget audience, bool isInitial) =>
        (container.syncableInfo.syncTarget & audience) != 0 && (isInitial || container.IsDirty);

    private void Discover(object holder)
    {
        foreach (var (field, info) in ContainerFields.Of(holder.GetType()))
        {
            if (field.GetValue(holder) is AutoSyncable container)
                Register(container, info);
            else
                Logger.LogError($"AutoSyncable '{field.Name}' registration failed as field is null.");
        }
    }

    private void Register(AutoSyncable container, AutoSyncableInfo info)
    {
        container.syncableInfo = info;
        container.owner = this;
        ReportChange();
        containersById.Add(info.syncIdHash, container);
        Containers.Add(container);
    }
}

/// <summary>Thrown for a single change that is too large for any message.</summary>
internal sealed class StateTooLargeException(string message) : Exception(message);
