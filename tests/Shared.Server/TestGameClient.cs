/// <summary>A client without screens, from <see cref="ClientRoot"/> and the shipped configuration.</summary>
public sealed class TestGameClient(TestCluster cluster, string dataFolder, int serverPort) : TestProcess(cluster, dataFolder)
{
    protected override bool IsReady => NetworkBootstrap.Instance is { IsInitialised: true } && NetworkClientFactory.IsInstantiated;

    protected override void Prepare()
    {
        ServerNetworkConfig.Instance.isAvailable = false;
        ClientNetworkConfig.Instance.staticConnectPort = serverPort;
    }

    protected override void Boot() => BootRoles();
}
