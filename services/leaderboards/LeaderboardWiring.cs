using static Tarvel.Infrastructure.NetworkServiceConfig;

namespace Tarvel.Infrastructure;

public sealed class LeaderboardWiring() : ServiceWiring<LeaderboardService>(NetworkServiceType.LEADERBOARD)
{
    protected override LeaderboardService CreateMock(NetworkServices host) => new MockLeaderboardService();

    protected override LeaderboardService CreateClient(NetworkServices host)
    {
        var client = new NetworkLeaderboardService();
        client.Initialise(GameId);
        return client;
    }
}
