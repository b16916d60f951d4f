/// <summary>The last presence of one entity. Its public fields are the columns of its table.</summary>
internal sealed class PresenceRecord
{
    public string type = "";
    public string id = "";
    public string propertiesJson = "{}";
    public long creationTimeMs;
    public int updateNumber;
    public bool isOnline;

    /// <summary>The server that published it last.</summary>
    public long hostInstanceId;

    public bool IsOlderThan(long otherCreationTimeMs, int otherUpdateNumber) =>
        creationTimeMs == otherCreationTimeMs ? updateNumber < otherUpdateNumber : creationTimeMs < otherCreationTimeMs;
}
