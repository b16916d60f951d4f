namespace Tarvel;

/// <summary>Decides about logins. The game has one in its server scene.</summary>
public abstract class NetworkLoginHandler : Component
{
    /// <summary>
    /// Reads a login and answers it once, now or later. For a good one it first makes the player's entity, by
    /// <see cref="NetworkServer.CreateNetworkEntityForPlayer"/>; a bad one costs the client nothing but the answer.
    /// </summary>
    public abstract void HandleLogin(NetworkConnection connection, NetworkReader reader, Action<NetworkLoginResult> onResult);
}

/// <summary>What a login is answered with.</summary>
public interface NetworkLoginResult : NetworkSerialisable;
