using Tarvel.Infrastructure;

/// <summary>Declares what a game server consists of: its own components, and those of each player's entity.</summary>
public static class ServerRoot
{
    public const string SceneName = "Server";

    private const float ObserverRebuildsPerSecond = 2;

    /// <summary>Declares the scene that the server role loads.</summary>
    public static void Declare(World world) =>
        world.Scenes.Declare(
            SceneName,
            static () =>
                [new SceneObject("ServerLoader") { Components = [new ServerLoader { serverSceneTemplate = new("Server", Build) }] }]
        );

    private static SceneObject Build() =>
        new("Server")
        {
            Components =
            [
                new NetworkServer
                {
                    userPrefab = new Template("Player", BuildPlayer),
                    defaultRebuildObserverFrequency = ObserverRebuildsPerSecond,
                },
                new TimeOffsetServer(),
                new DailyEventScheduler(),
            ],
        };

    private static SceneObject BuildPlayer() => new("Player") { Components = [new NetworkEntity { networkTypeId = "Player" }] };
}
