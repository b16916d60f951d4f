/// <summary>Puts a server or a client into a world, without scenes and files.</summary>
public static class TestRoles
{
    extension(World world)
    {
        /// <param name="halves">Makes the behaviours that the server puts on each player's entity.</param>
        public NetworkServer AddServer(Func<NetworkBehaviour[]> halves, int port, NetworkLoginHandler? loginHandler = null)
        {
            world.Set(
                new ServerNetworkConfig
                {
                    IsInitialised = true,
                    isAvailable = true,
                    listenPort = port,
                    maxConnections = 2000,
                    serverScenePath = null,
                    privateKeyName = null,
                }
            );
            world.Set(CreateSharedConfig(world));
            world.Set(new ClientNetworkConfig { IsInitialised = true });
            var server = new NetworkServer
            {
                userPrefab = PlayerOf(halves),
                defaultRebuildObserverFrequency = 1000,
                netLoginHandler = loginHandler,
            };
            world.Add(new SceneObject("Server") { Components = loginHandler is null ? [server] : [loginHandler, server] });
            return server;
        }

        /// <param name="halves">Makes the behaviours of the player's own entity, and of those of other players.</param>
        public NetworkClient AddClient(Func<NetworkBehaviour[]> halves, ClientNetworkConfig? config = null)
        {
            config ??= new ClientNetworkConfig();
            config.IsInitialised = true;
            config.isAvailable = true;
            config.clientScenePath = null;
            config.publicKeyName = null;
            world.Set(config);
            world.Set(new ServerNetworkConfig { IsInitialised = true });
            world.Set(CreateSharedConfig(world));
            var factory = new NetworkClientFactory
            {
                clientPrefab = new Template(
                    "Client",
                    () =>
                        new("Client")
                        {
                            Components = [new NetworkClient { playerPrefab = PlayerOf(halves), proxyPlayerPrefab = PlayerOf(halves) }],
                        }
                ),
            };
            world.Add(new SceneObject("Clients") { Components = [factory] });
            using var _ = world.Enter();
            NetworkBootstrap.BootstrapNetwork(autoLoginClient: false);
            return factory.CreateNetworkClient()!;
        }
    }

    /// <summary>The time-out is long in real time, because on a busy machine the pauses of both ends add up.</summary>
    private static SharedNetworkConfig CreateSharedConfig(World world) =>
        new() { IsInitialised = true, disconnectTimeout = world.Clock.RunsByItself ? 30_000u : 2000u };

    private static Template PlayerOf(Func<NetworkBehaviour[]> halves) =>
        new("Player", () => new("Player") { Components = [new NetworkEntity { networkTypeId = "Player" }, .. halves()] });
}
