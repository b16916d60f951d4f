using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class PresenceWiring() : ServiceWiring<PresenceService>(NetworkServiceType.PRESENCE)
{
    protected override PresenceService CreateMock(NetworkServices host) => new MockPresenceService();

    protected override PresenceService CreateClient(NetworkServices host) => new NetworkPresenceService(GameId);

    protected override void OnWired(NetworkServices host, PresenceService service) => PresenceNotifier.EnsureInstantiated();
}

public sealed partial class NetworkServices
{
    public PresenceService? PresenceService => GetService<PresenceService>();
}
