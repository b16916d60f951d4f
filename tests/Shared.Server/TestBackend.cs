using System.Net;

/// <summary>The backend tool in a world. After a restart, discovery has its old port and every other service a new one.</summary>
public sealed class TestBackend(TestCluster cluster, string dataFolder) : TestProcess(cluster, dataFolder)
{
    private const int MemoryDiscoveryPort = 7700;

    public Backend Backend { get; private set; } = null!;

    protected override bool IsReady => true;

    protected override void Boot()
    {
        var port = Backend?.Discovery.Port ?? (Cluster.UsesSockets ? 0 : MemoryDiscoveryPort);
        Backend = Backend.Start(World, IPAddress.Loopback, port, firstServicePort: 0, TestKeys.Environment, TestKeys.Certificate);
    }
}
