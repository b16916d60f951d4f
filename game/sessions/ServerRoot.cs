using Tarvel.Infrastructure;

/// <summary>Declares the components of a game server. Those of each player are in <see cref="PlayerEntity"/>.</summary>
public static class ServerRoot
{
    public const string SceneName = "Server";

    private const float ObserverRebuildsPerSecond = 2;

    /// <summary>Whether the current world's server is wired and has opened all its ports.</summary>
    public static bool IsListening =>
        NetworkBootstrap.Instance is { IsServerEnabled: true }
        && NetworkServices.IsInstantiated
        && NetworkServices.Instance.HasOpenedPorts
        && NetworkServer.Instance.SocketId != -1;

    /// <summary>Declares the scene that the server role loads.</summary>
    public static void Declare(World world) =>
        world.Scenes.Declare(
            SceneName,
            static () =>
                [new SceneObject("ServerLoader") { Components = [new ServerLoader { serverSceneTemplate = new("Server", Build) }] }]
        );

    private static SceneObject Build()
    {
        var config = ServerSystemConfig.Instance;
        var loginHandler = new LoginHandler();
        return new SceneObject("Server")
        {
            Components =
            [
                new NetworkScriptableObjectProvider(),
                new NetworkServer
                {
                    netLoginHandler = loginHandler,
                    userPrefab = PlayerEntity.ServerTemplate,
                    defaultRebuildObserverFrequency = ObserverRebuildsPerSecond,
                },
                loginHandler,
                new TimeOffsetServer(),
                new DailyEventScheduler(),
                new NotificationsServer(),
                new AdvertEntity(),
                new ActiveMatchTable(),
                new ActiveMatchTableProvider(),
                new EngineMainThreadLockDetector(config.stallErrorSeconds, config.stallPauseSeconds),
            ],
        };
    }
}
