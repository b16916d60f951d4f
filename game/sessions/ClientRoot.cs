using Tarvel.Infrastructure;

/// <summary>
/// Declares the part of a client that outlives every screen. The components of the player are in <see cref="PlayerEntity"/>.
/// </summary>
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
        new("Client")
        {
            Components =
            [
                new NetworkScriptableObjectProvider(),
                new NetworkClientFactory { clientPrefab = new Template("NetworkClient", BuildNetworkClient) },
                new NetworkClientPrefabRegistry { clientNetworkPrefabs = [AdvertEntity.ClientTemplate] },
                new ClientLoginProvider(),
                new Client(),
            ],
        };

    private static SceneObject BuildNetworkClient() =>
        new("NetworkClient") { Components = [new NetworkClient { playerPrefab = PlayerEntity.ClientTemplate }] };
}
