using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class TagRegistryWiring() : ServiceWiring<TagRegistryService>(NetworkServiceType.TAG_REGISTRY)
{
    protected override TagRegistryService CreateMock(NetworkServices host) => new MockTagRegistryService();

    protected override TagRegistryService CreateClient(NetworkServices host) => new NetworkTagRegistryService();
}
