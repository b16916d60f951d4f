namespace Tarvel;

public static class NetworkExtensions
{
    /// <summary>Adds a behaviour to the object's entity.</summary>
    public static T AddNetworkBehaviour<T>(this SceneObject networkObject)
        where T : NetworkBehaviour, new() => EntityOf(networkObject).AddNetworkBehaviour<T>();

    /// <summary>Takes a behaviour off its entity.</summary>
    public static void DestroyNetworkBehaviour(this NetworkBehaviour networkBehaviour) =>
        EntityOf(networkBehaviour.Object).DestroyNetworkBehaviour(networkBehaviour);

    private static NetworkEntity EntityOf(SceneObject networkObject) =>
        networkObject.Get<NetworkEntity>()
        ?? throw new InvalidOperationException($"{networkObject.Name} has no live {nameof(NetworkEntity)}");
}
