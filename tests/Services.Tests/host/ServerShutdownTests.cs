/*
 * Checks the order of a shutdown and what still works while it waits. The constructor starts a
 * server and hooks handlers that write to steps, while isReady decides when the server may end.
 * Both tests start a shutdown, step the cluster while isReady is false, then set it and expect the
 * end within one step.
 */
using Newtonsoft.Json.Linq;

public class ServerShutdownTests : HostTest
{
    private readonly TestServer server;
    private readonly List<string> steps = [];
    private bool isReady;

    public ServerShutdownTests()
    {
        server = Cluster.StartServer();
        var shutdown = server.Get(() => ServerShutdown.Instance);
        // The throwing handler is added first, to show that the later ones still run.
        shutdown.OnAboutToDisconnectPlayers += () => throw new InvalidOperationException();
        shutdown.OnAboutToDisconnectPlayers += () => steps.Add("before");
        shutdown.OnAfterDisconnectedPlayers += () => steps.Add("after");
        // An exception here must not block the shutdown: it completes once the other check returns
        // true.
        shutdown.IsReadyToShutdown += () => throw new InvalidOperationException();
        shutdown.IsReadyToShutdown += () => isReady;
        shutdown.OnReadyToShutdown += () => steps.Add("ready");
    }

    [Fact]
    public void QuittingWaitsUntilEveryoneIsReady()
    {
        var service = ConnectToServices(server);
        server.World.Application.Quit();
        Cluster.Step(10);
        steps.ShouldBe(["before", "after"]);
        service.Close.ShouldBe(new CloseEventArgs(1001, "Server Shutting Down"));
        server.GetAdminPage("/json-rpc-network/status").StatusCode.ShouldBe(System.Net.HttpStatusCode.OK);

        isReady = true;
        Cluster.Step();
        steps.ShouldBe(["before", "after", "ready"]);
        server.IsRunning.ShouldBeFalse();
    }

    /// <summary>
    /// The reply to id 1 is held back until the server is about to end, and id 2 gets none.
    /// </summary>
    [Fact]
    public void OnlyTheFirstRequestIsAnsweredAndOnlyAtTheEnd()
    {
        var monitor = ConnectToMonitor(server);
        monitor.Request("requestShutdown", id: 1);
        monitor.Request("requestShutdown", id: 2);
        Cluster.Step(10);
        monitor.Received.ShouldBeEmpty();

        isReady = true;
        Cluster.Step();
        JToken.DeepEquals(monitor.Received.Single(), JObject.Parse("""{ "jsonrpc": "2.0", "result": null, "id": 1 }""")).ShouldBeTrue();
        server.IsRunning.ShouldBeFalse();
    }
}
