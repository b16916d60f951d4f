/// <summary>The client component that finds players on the local network.</summary>
public interface IUserDiscovery
{
    /// <summary>Starts or restarts listening, and announces the player if <paramref name="broadcast"/> is true.</summary>
    void BeginDiscovery(string puid, bool broadcast);

    void EndDiscovery();
}
