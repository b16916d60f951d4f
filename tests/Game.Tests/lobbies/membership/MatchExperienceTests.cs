using Tarvel.Infrastructure;
using static CasualMatchmakingData;
using static Tarvel.Infrastructure.Lobby;

public sealed class MatchExperienceTests
{
    [Theory]
    [InlineData(MatchmakingType.Ranked, LobbyVisibility.Public, AIWinRateSegment.High, 12, 3, true, 240)]
    [InlineData(MatchmakingType.Casual, LobbyVisibility.AI, AIWinRateSegment.Low, 40, 0, true, 307)]
    [InlineData(MatchmakingType.Casual, LobbyVisibility.Public, AIWinRateSegment.High, 25, 0, false, 168 + 13)]
    [InlineData(MatchmakingType.None, LobbyVisibility.Private, AIWinRateSegment.High, 3, 0, false, 7)]
    [InlineData(MatchmakingType.None, LobbyVisibility.AI, AIWinRateSegment.High, 5, 0, false, 24)]
    [InlineData(MatchmakingType.None, LobbyVisibility.AI, AIWinRateSegment.High, 6, 0, false, 28 + 9)]
    public void AMatchAwardsExperience(
        MatchmakingType type,
        LobbyVisibility visibility,
        AIWinRateSegment segment,
        int actions,
        int points,
        bool playedOut,
        int xp
    )
    {
        var match = new MatchLeaveData
        {
            matchmakingType = type,
            lobbyVisibility = visibility,
            players = [new LobbyPlayer(), new LobbyPlayer()],
            numActions = actions,
            numVictoryPoints = points,
            hasMatchFinished = true,
            hasForfeited = !playedOut,
        };

        MatchExperience.Calculate(match, segment).ShouldBe(xp);
    }

    [Theory]
    [InlineData(2, 100, 67, 33)]
    [InlineData(1, 5, 2, 2)]
    [InlineData(1, 7, 4, 4)]
    public void OrdersShareExperienceByTheHerosElements(int firstCount, int xp, int firstShare, int secondShare)
    {
        var first = Enum.GetValues<Element>().First(static element => element.ToOrder() == Order.Storm);
        var second = Enum.GetValues<Element>().First(static element => element.ToOrder() == Order.Astral);

        MatchExperience
            .ShareAmongOrders([.. Enumerable.Repeat(first, firstCount), second], xp)
            .ShouldBe([(Order.Storm, firstShare), (Order.Astral, secondShare)]);
    }
}
