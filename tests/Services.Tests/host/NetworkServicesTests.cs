/// <summary>
/// Starts servers with different settings and checks what they open, log and do when something is
/// missing or taken. Settings are changed in the callback given to StartServer, through the
/// configuration instances current there. The tests then inspect the running services, the exit
/// code and the errors gathered by the cluster.
/// </summary>
public class NetworkServicesTests : HostTest
{
    [Fact]
    public void AServerOfMocksStartsWithoutAnErrorOrALink()
    {
        // A frame rate of 0 selects the default, seen below as a target rate of 20.
        var server = Cluster.StartServer(_ => ServerSystemConfig.Instance.standaloneFrameRate = 0);
        server.Get(server.Services.IsReadyForLogin).ShouldBeTrue();
        server.GetAdminPage("/json-rpc-network/connections").Content.ShouldBe("{}"u8.ToArray());
        server.Services.Object.Parent!.Name.ShouldBe("Server");
        server.World.Find<ServerLoader>().ShouldBeNull();
        server.World.Scenes.IsLoaded("First").ShouldBeFalse();
        server.World.Clock.TargetRate.ShouldBe(20);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void WithoutACertificateOnlyTheServiceWebSocketStaysClosed()
    {
        var server = Cluster.StartServer(_ => ServerSystemConfig.Instance.sslCertificateName = "missing.pfx");
        server.Services.VOZWebSocketServer.Server.ShouldBeNull();
        Cluster.Errors.ShouldHaveSingleItem().ShouldEndWith("Failed to load SSL certificate for WebSocket server");
        server.IsRunning.ShouldBeTrue();
    }

    /// <summary>
    /// The admin port is the advertised port plus 3000, so 8888 gives 11888. With port 0 a player's
    /// own server opens no admin socket.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(8888, 11888)]
    public void APlayersOwnServerHasAdminPagesOnlyIfItsPortIsSet(int port, int? adminPort)
    {
        var server = Cluster.StartServer(_ =>
        {
            ClientNetworkConfig.Instance.isAvailable = true;
            ServerSystemConfig.Instance.advertisedVOZPort = port;
        });
        (server.Services.AdminWebSocketServer.Server?.Port).ShouldBe(adminPort);
    }

    [Fact]
    public void ATakenWebPortEndsTheServerWithTheReason()
    {
        static void UseFixedPorts(World world) => ServerSystemConfig.Instance.advertisedVOZPort = 8888;
        var first = Cluster.StartServer(UseFixedPorts).Services;
        WebSocketServer[] servers = [first.VOZWebSocketServer, first.AdminWebSocketServer, first.MonitorWebSocketServer];
        // The monitor port is the advertised port plus 10000.
        servers.Select(server => server.Server!.Port).ShouldBe([8888, 11888, 18888]);

        // The second server wants the same ports and ends with code 1. Its only error names the
        // admin port.
        Cluster.StartServer(UseFixedPorts).World.Application.ExitCode.ShouldBe(1);
        Cluster.Errors.ShouldHaveSingleItem().ShouldContain("cannot open port 11888");
    }

    [Fact]
    public void TheBrokerOfTheLocationIsReconnectedUntilTheShutdown()
    {
        var server = Cluster.StartServer(world =>
        {
            // The location "eu-west-1" must pick the endpoint "eu", although "us" comes first in
            // the list.
            new MemoryBroker().Install(world, "eu-west-1");
            ServerSystemConfig.Instance.rabbitMqConfig = new()
            {
                UseRabbitMq = true,
                ClusterEndpoints = [new() { Name = "us" }, new() { Name = "eu" }],
            };
        });
        var broker = server.Services.LocalRabbitMQCluster!;
        broker.Connection.Name.ShouldBe("eu");
        broker.Disconnect();
        Cluster.Step();
        ((bool)server.Get(server.Services.GetDiscoveryExtraInfo)["rabbitMqConnected"]!).ShouldBeTrue();

        // A handler that answers false holds the shutdown open, so the server still runs while the
        // broker is dropped again.
        server.Do(() => ServerShutdown.Instance.IsReadyToShutdown += () => false);
        server.World.Application.Quit();
        Cluster.Step();
        broker.Disconnect();
        // One step was enough to reconnect before, so two without a link show that reconnecting
        // has stopped.
        Cluster.Step(2);
        broker.IsConnected.ShouldBeFalse();
    }
}
