/// <summary>What a <see cref="FaultServer"/> holds at one moment.</summary>
/// <param name="RemoteHosts">For each of its players whose match is on another server, that server's instance id.</param>
internal sealed record ServerStatus(long InstanceId, int Sessions, int Matches, long[] RemoteHosts)
{
    public static readonly ServerStatus None = new(InstanceId: 0, Sessions: 0, Matches: 0, RemoteHosts: []);
}
