namespace Tarvel;

/// <summary>
/// A field of a behaviour that the server owns and every client mirrors. The server records what changes; once a frame
/// those who see the entity get the changes, and those who are new get the whole state first.
/// </summary>
public abstract class AutoSyncable
{
    internal AutoSyncableInfo syncableInfo;
    internal NetworkBehaviour? owner;

    /// <summary>There are changes to send. Writing false commits them: new observers get them as part of the whole.</summary>
    public abstract bool IsDirty { get; set; }

    /// <summary>Sends the whole content once more, as changes.</summary>
    public abstract void DirtyForFullResync();

    public abstract void SerialiseState(NetworkWriter writer, bool isInitial);

    public abstract void DeserialiseState(NetworkReader reader);

    /// <summary>Call this whenever <see cref="IsDirty"/> becomes true. Otherwise the change waits for the next observer rebuild.</summary>
    protected void ReportChange() => owner?.ReportChange();

    /// <summary>How many pieces the state can be cut into when it is too large for one message.</summary>
    internal virtual int CountRecords(bool isInitial) => 1;

    /// <summary>Writes some of the pieces, in a form that can follow those before them.</summary>
    internal virtual void SerialiseRecords(NetworkWriter writer, bool isInitial, int from, int count) => SerialiseState(writer, isInitial);
}

/// <summary>Who a container is. Its behaviour fills this in.</summary>
public record struct AutoSyncableInfo(int syncIdHash, string syncIdString, string syncContainer, NetworkSyncTarget syncTarget);

/// <summary>Gives a container field another id than its name, or another audience than everyone.</summary>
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
