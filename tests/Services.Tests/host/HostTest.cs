/*
 * Gives host tests a cluster and raw peers that connect to a server's web sockets from outside.
 * The connect methods read the port from the running server, wait for the link to open and then
 * verify the peer. Ask sends a request and steps the cluster until something arrives. Disposing
 * the test disposes the cluster.
 */
using Newtonsoft.Json.Linq;

/// <summary>The base of tests that run a whole server and talk to it as an outside peer.</summary>
public abstract class HostTest(bool usesSockets = false) : IDisposable
{
    protected TestCluster Cluster { get; } = new() { UsesSockets = usesSockets };

    public void Dispose()
    {
        Cluster.Dispose();
        GC.SuppressFinalize(this);
    }

    protected RawRpcPeer ConnectToServices(TestServer server, bool verifies = true)
    {
        var peer = Connect(server, $"wss://127.0.0.1:{server.Services.VOZWebSocketServer.Server!.Port}");
        if (verifies)
            peer.Verify(TestKeys.Environment.name, TestKeys.Environment.key);
        return peer;
    }

    protected RawRpcPeer ConnectToMonitor(TestServer server, string? word = TestKeys.MonitorWord)
    {
        var peer = Connect(server, $"ws://127.0.0.1:{server.Services.MonitorWebSocketServer.Server!.Port}");
        peer.Verify(word, word);
        return peer;
    }

    /// <summary>Sends a request and returns the whole reply.</summary>
    protected JObject Ask(RawRpcPeer peer, string method, int version = 1, object? parameters = null)
    {
        // Older messages are cleared, or the wait would end at once and Single could return or
        // trip over one of them.
        peer.Received.Clear();
        peer.Request(method, version: version, parameters: parameters);
        Cluster.StepUntil(() => !peer.Received.IsEmpty);
        return peer.Received.Single();
    }

    protected void ShouldNeverHaveLogged(string text) => Cluster.LogLines.ShouldNotContain(line => line.Contains(text));

    private RawRpcPeer Connect(TestServer server, string url)
    {
        // The peer uses the web transport of the server's own world.
        var peer = new RawRpcPeer(server.World.Get<WebTransport>().Current, url, TestKeys.Authority);
        Cluster.StepUntil(() => peer.HasOpened);
        return peer;
    }
}
