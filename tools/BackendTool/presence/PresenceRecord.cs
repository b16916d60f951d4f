/// <summary>The last presence of one entity. Its public fields are the columns of its table.</summary>
internal sealed class PresenceRecord
{
    public string type = "";
    public string id = "";
    public string propertiesJson = "{}";

    /// <summary>
    /// When the entity started, as followers get it. They ignore what is older than the last login that they know, so this rises
    /// with every login, whatever the dates of the servers.
    /// </summary>
    public long creationTimeMs;

    /// <summary>When the entity started, by the date of its server. 0 in a record of an earlier version.</summary>
    public long hostCreationTimeMs;
    public int updateNumber;
    public bool isOnline;

    /// <summary>The server that published it last.</summary>
    public long hostInstanceId;

    public bool IsSameLoginAs(PresenceRecord other) =>
        hostInstanceId == other.hostInstanceId && hostCreationTimeMs == other.hostCreationTimeMs;

    /// <summary>Compares two records of the same server.</summary>
    public bool IsOlderThan(PresenceRecord other) =>
        (hostCreationTimeMs, updateNumber).CompareTo((other.hostCreationTimeMs, other.updateNumber)) < 0;
}
