using Tarvel.Infrastructure;

/// <summary>Finds the table of the server that hosts a match.</summary>
public sealed class ActiveMatchTableProvider : MonoSingleton<ActiveMatchTableProvider>
{
    private readonly Dictionary<long, RemoteActiveMatchTable> remoteMatchTables = [];

    /// <summary>This server's id in discovery, or 0 without discovery.</summary>
    public static long OwnInstanceId => NetworkServices.Instance.DiscoveryService?.GetOurInstanceId() ?? 0;

    /// <summary>
    /// Returns null if the host cannot be reached. Join or leave at once: a remote table closes when its last player has left.
    /// </summary>
    public IActiveMatchTable? GetActiveMatchTable(long serverInstanceId, string? serverLocation)
    {
        if (serverInstanceId == OwnInstanceId)
            return ActiveMatchTable.Instance;
        if (NetworkServices.Instance.LocalRabbitMQCluster is not { IsConnected: true })
            return null;
        if (!remoteMatchTables.TryGetValue(serverInstanceId, out var table))
            remoteMatchTables[serverInstanceId] = table = new RemoteActiveMatchTable(serverInstanceId, serverLocation);
        return table;
    }

    /// <summary>Returns whether the player is joining, in or leaving a match on another server.</summary>
    public bool IsInRemoteMatch(ProfileId profileId) => remoteMatchTables.Values.Any(table => table.HasPlayer(profileId));

    public void RemoveRemoteActiveMatchTable(long serverInstanceId) => remoteMatchTables.Remove(serverInstanceId);
}
