namespace Tarvel;

/// <summary>
/// A synchronised field of a behaviour, which the server owns and clients mirror. The server records changes and sends them once a
/// frame to the entity's observers. New observers get the full state first.
/// </summary>
public abstract class AutoSyncable
{
    internal AutoSyncableInfo syncableInfo;
    internal NetworkBehaviour? owner;

    /// <summary>Whether there are changes to send. Setting it to false commits them to the full state that new observers get.</summary>
    public abstract bool IsDirty { get; set; }

    /// <summary>Sends the whole content once more, as changes.</summary>
    public abstract void DirtyForFullResync();

    public abstract void SerialiseState(NetworkWriter writer, bool isInitial);

    public abstract void DeserialiseState(NetworkReader reader);

    /// <summary>Call this whenever <see cref="IsDirty"/> becomes true. The server does not look for changes otherwise.</summary>
    protected void ReportChange() => owner?.ReportChange();

    /// <summary>
    /// Returns the number of records at which the state can be split when it is too large for one message.
    /// </summary>
    internal virtual int CountRecords(bool isInitial) => 1;

    /// <summary>
    /// Writes a range of those records, in a form that the receiver can apply after the earlier ones.
    /// </summary>
    internal virtual void SerialiseRecords(NetworkWriter writer, bool isInitial, int from, int count) => SerialiseState(writer, isInitial);
}

/// <summary>The identity of a container, which its behaviour fills in.</summary>
public record struct AutoSyncableInfo(int syncIdHash, string syncIdString, string syncContainer, NetworkSyncTarget syncTarget);

/// <summary>Overrides a container field's id, which defaults to its name, or its audience, which defaults to everyone.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SyncAutoAttribute(string? syncId, NetworkSyncTarget target) : Attribute
{
    public SyncAutoAttribute()
        : this(null, NetworkSyncTarget.OwnerAndOthers) { }

    public SyncAutoAttribute(NetworkSyncTarget target)
        : this(null, target) { }

    public string? syncId { get; } = syncId;

    public NetworkSyncTarget target { get; } = target;
}
