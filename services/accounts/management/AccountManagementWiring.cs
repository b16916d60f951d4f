using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class AccountManagementWiring() : ServiceWiring<AccountManagementService>(NetworkServiceType.ACCOUNT_MANAGEMENT)
{
    protected override AccountManagementService CreateMock(NetworkServices host) => new MockAccountManagementService();

    protected override AccountManagementService CreateClient(NetworkServices host) => new NetworkAccountManagementService(GameId);
}

public sealed partial class NetworkServices
{
    public AccountManagementService? AccountManagementService => GetService<AccountManagementService>();
}
