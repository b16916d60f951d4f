using Tarvel.Infrastructure;

/// <summary>Declares the part of a client that outlives every screen: its network clients, and the components of the player's entity.</summary>
public static class ClientRoot
{
    public const string SceneName = "Client";

    /// <summary>Declares the scene that the client role loads.</summary>
    public static void Declare(World world) =>
        world.Scenes.Declare(
            SceneName,
            static () =>
                [new SceneObject("ClientLoader") { Components = [new ClientLoader { clientSceneTemplate = new("Client", Build) }] }]
        );

    private static SceneObject Build() =>
        new("Client") { Components = [new NetworkClientFactory { clientPrefab = new Template("NetworkClient", BuildNetworkClient) }] };

    private static SceneObject BuildNetworkClient() =>
        new("NetworkClient") { Components = [new NetworkClient { playerPrefab = new Template("Player", BuildPlayer) }] };

    private static SceneObject BuildPlayer() =>
        new("Player") { Components = [new NetworkEntity { networkTypeId = "Player" }, new TimeOffsetClient()] };
}
