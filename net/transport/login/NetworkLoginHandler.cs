namespace Tarvel;

/// <summary>Decides about logins. The game has one in its server scene.</summary>
public abstract class NetworkLoginHandler : Component
{
    /// <summary>
    /// Reads a login and answers it once, now or later. To accept it, first create the player's entity with
    /// <see cref="NetworkServer.CreateNetworkEntityForPlayer"/>. A refused client stays connected.
    /// </summary>
    public abstract void HandleLogin(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult);
}

/// <summary>What a login is answered with.</summary>
public interface NetworkLoginResult : NetworkSerialisable;
