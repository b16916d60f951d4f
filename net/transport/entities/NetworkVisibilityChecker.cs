namespace Tarvel;

/// <summary>Decides which clients learn of an entity.</summary>
public abstract class NetworkVisibilityChecker : Component
{
    /// <summary>Whether a client may see the entity now.</summary>
    public abstract bool IsVisibleTo(NetworkConnection connection);

    /// <summary>Fills in who should see the entity from now on, or returns false to leave it as it is.</summary>
    public abstract bool RebuildObserverVisibility(HashSet<NetworkConnection> observers);
}

/// <summary>Every player who has logged in.</summary>
public sealed class NetworkVisibleToAll : NetworkVisibilityChecker
{
    private NetworkServer? server;
    private int knownPlayersVersion = -1;

    public override bool IsVisibleTo(NetworkConnection connection) => true;

    public override bool RebuildObserverVisibility(HashSet<NetworkConnection> observers)
    {
        // Avoid rebuilding the set needlessly: with a thousand players, that would be most of an idle server's work.
        server ??= NetworkServer.Instance;
        if (server.PlayersVersion == knownPlayersVersion)
            return false;
        knownPlayersVersion = server.PlayersVersion;
        foreach (var connection in server.AllConnections)
            if (connection.networkEntity != null)
                observers.Add(connection);
        return true;
    }
}

/// <summary>One player: by default the one whose entity this is.</summary>
public sealed class NetworkVisibleToOne : NetworkVisibilityChecker
{
    private NetworkEntity? lastToWhom;

    public NetworkEntity? toWhom { get; set; }

    public override bool IsVisibleTo(NetworkConnection connection) =>
        connection.networkEntity is { } player && ReferenceEquals(player, toWhom);

    public override bool RebuildObserverVisibility(HashSet<NetworkConnection> observers)
    {
        if (toWhom == lastToWhom || toWhom?.Connection is not { } connection)
            return false;
        observers.Add(connection);
        lastToWhom = toWhom;
        return true;
    }

    protected override void OnCreated() => toWhom ??= Object.Get<NetworkEntity>();
}
