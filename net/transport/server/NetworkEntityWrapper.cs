namespace Tarvel;

/// <summary>An entity of the server and the connections that hold it.</summary>
public sealed class NetworkEntityWrapper(NetworkEntity networkEntity)
{
    public NetworkEntity networkEntity { get; } = networkEntity;

    /// <summary>Whether the entity is a player visible only to its owner. Other players' logins and logouts then skip it.</summary>
    internal bool IsPrivatePlayer { get; } =
        networkEntity is { parentEntity: null, Connection: not null }
        && networkEntity.GetVisibilityChecker() is NetworkVisibleToOne checker
        && checker.toWhom == networkEntity;

    public HashSet<NetworkConnection> networkVisibility { get; internal set; } = [];
}
