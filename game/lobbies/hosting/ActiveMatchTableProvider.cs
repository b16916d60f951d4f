using Tarvel.Infrastructure;

/// <summary>Finds the table of the server that hosts a match.</summary>
public sealed class ActiveMatchTableProvider : MonoSingleton<ActiveMatchTableProvider>
{
    /// <summary>This server's id in discovery, or 0 without discovery.</summary>
    public static long OwnInstanceId => NetworkServices.Instance.DiscoveryService?.GetOurInstanceId() ?? 0;

    /// <summary>Returns null if the host cannot be reached.</summary>
    public IActiveMatchTable? GetActiveMatchTable(long serverInstanceId, string? serverLocation) =>
        serverInstanceId == OwnInstanceId ? ActiveMatchTable.Instance : null;
}
