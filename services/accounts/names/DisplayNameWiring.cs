using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class DisplayNameWiring() : ServiceWiring<DisplayNameService>(NetworkServiceType.DISPLAYNAME)
{
    protected override DisplayNameService CreateMock(NetworkServices host) => new MockDisplayNameService();

    protected override DisplayNameService CreateClient(NetworkServices host) => new NetworkDisplayNameService(GameId);

    protected override void OnWired(NetworkServices host, DisplayNameService service) =>
        DisplayName.ExpletiveFilterAction = ExpletiveList.Instance.ContainsExpletives;
}

public sealed partial class NetworkServices
{
    public DisplayNameService? DisplayNameService => GetService<DisplayNameService>();
}
