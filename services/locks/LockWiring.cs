using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class LockWiring() : ServiceWiring<LockService>(NetworkServiceType.LOCK)
{
    protected override bool IsNeededForLogin => true;

    protected internal override void Wire(NetworkServices host, NetworkService? entry)
    {
        base.Wire(host, entry);
        LockManager.Instance.RegisterRemoteCallbacks(host.JsonRpcServer);
        host.RegisterAdminWebPages(LockManager.Instance.RegisterAdminWebPages);
    }

    protected override LockService CreateMock(NetworkServices host) => new MockLockService();

    protected override LockService CreateClient(NetworkServices host) => new NetworkLockService();
}

public sealed partial class NetworkServices
{
    public LockService? LockService => GetService<LockService>();
}
