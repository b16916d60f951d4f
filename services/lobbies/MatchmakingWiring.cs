using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class MatchmakingWiring() : ServiceWiring<MatchmakingService>(NetworkServiceType.MATCHMAKING)
{
    protected override MatchmakingService CreateMock(NetworkServices host) => new MockMatchmakingService();

    protected override MatchmakingService CreateClient(NetworkServices host)
    {
        var client = new NetworkMatchmakingService();
        client.Initialise(GameId);
        client.RegisterRemoteCallbacks(host.JsonRpcServer);
        return client;
    }

    protected override void OnWired(NetworkServices host, MatchmakingService service)
    {
        if (service is MockMatchmakingService mock)
            host.RegisterAdminWebPages(mock.RegisterAdminWebPages);
    }
}

public sealed partial class NetworkServices
{
    public MatchmakingService? MatchmakingService => GetService<MatchmakingService>();
}
