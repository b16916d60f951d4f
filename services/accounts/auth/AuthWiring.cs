using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class AuthWiring() : ServiceWiring<AuthService>(NetworkServiceType.AUTH)
{
    protected override bool IsNeededForLogin => true;

    protected override AuthService CreateMock(NetworkServices host) => new MockAuthService();

    protected override AuthService CreateClient(NetworkServices host) => new NetworkAuthService(GameId);
}

public sealed partial class NetworkServices
{
    public AuthService? AuthService => GetService<AuthService>();
}
