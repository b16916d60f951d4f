/// <summary>A client without screens, from <see cref="ClientRoot"/> and the shipped configuration.</summary>
public sealed partial class TestGameClient(TestCluster cluster, string dataFolder, int serverPort) : TestProcess(cluster, dataFolder)
{
    private bool isReady;

    protected override bool IsReady => isReady;

    protected override void Prepare()
    {
        ServerNetworkConfig.Instance.isAvailable = false;
        ClientNetworkConfig.Instance.staticConnectPort = serverPort;
        World.Application.HasInternet = true;
        if (!Cluster.UsesSockets)
            World.Web.Handler = new LoadBalancerRoute(this);
    }

    protected override void Boot()
    {
        isReady = false;
        BootRoles();
        Client.WhenReady(() => isReady = true);
    }
}
