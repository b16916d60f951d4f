using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;
using static CasualMatchmakingData;
using static RankedState;

public sealed class LadderTests : IDisposable
{
    private readonly World world = new(randomSeed: 27) { Resources = new Resources(Application.FindContent()) };
    private readonly IDisposable current;
    private readonly List<string> errors = [];

    public LadderTests()
    {
        current = world.Enter();
        world.Log.Written += (type, text, _) => errors.AddRange(type == LogType.Error ? [text] : []);
    }

    public void Dispose()
    {
        current.Dispose();
        world.Dispose();
    }

    [Theory]
    [InlineData(Unlocked, 180, "L", 180, Unlocked, 180)]
    [InlineData(Unlocked, 0, "L", 0, Unlocked, 0)]
    [InlineData(Unlocked, 43, "W", 58, Unlocked, 45)]
    [InlineData(Unlocked, 43, "W", 59, Unlocked, 46)]
    [InlineData(Unlocked, 43, "L", 59, Unlocked, 42)]
    [InlineData(Unlocked, 31, "WWW", 400, Unlocked, 45)]
    [InlineData(Unlocked, 450, "L", 450, Unlocked, 450)]
    [InlineData(Unlocked, 460, "L", 900, Unlocked, 459)]
    [InlineData(Unlocked, 460, "WWW", 900, Unlocked, 463)]
    [InlineData(Unlocked, 88, "W", 110, LockedLeaguePromotion, 90)]
    [InlineData(Unlocked, 88, "WLL", 110, LockedLeaguePromotion, 90)]
    [InlineData(Unlocked, 88, "WLLL", 110, Unlocked, 85)]
    [InlineData(LockedLeaguePromotion, 90, "WWLLL", 90, Unlocked, 85)]
    [InlineData(LockedLeaguePromotion, 90, "WWW", 90, LockedLeaguePromotion, 90)]
    [InlineData(LockedLeaguePromotion, 90, "WLWLW", 90, Unlocked, 95)]
    [InlineData(LockedLeaguePromotion, 90, "WWWWL", 90, Unlocked, 115)]
    [InlineData(LockedLeaguePromotion, 450, "WWWWW", 90, Unlocked, 485)]
    [InlineData(Unlocked, 29, "WWLW", 29, Unlocked, 35)]
    [InlineData(LockedBracketPromotion, 30, "WWW", 30, Unlocked, 45)]
    [InlineData(LockedBracketPromotion, 30, "LWL", 30, Unlocked, 25)]
    [InlineData(LockedBracketPromotion, 30, "LL", 30, Unlocked, 25)]
    [InlineData(Unlocked, 41, "LL", 41, LockedDivisionDemotion, 40)]
    [InlineData(Unlocked, 41, "LLL", 41, Unlocked, 35)]
    [InlineData(Unlocked, 41, "LLW", 41, Unlocked, 42)]
    [InlineData(Unlocked, 31, "LLL", 31, LockedBracketDemotion, 30)]
    [InlineData(Unlocked, 31, "LLLL", 31, Unlocked, 25)]
    [InlineData(LockedInitialPlacement, 0, "WLWL", 0, LockedInitialPlacement, 0)]
    [InlineData(LockedInitialPlacement, 0, "WLWLW", 0, Unlocked, 65)]
    [InlineData(LockedNewSeasonPlacement, 400, "WWWWW", 0, Unlocked, 192)]
    [InlineData(LockedNewSeasonPlacement, 400, "LLLLL", 0, Unlocked, 256)]
    public void ResultsChangeAPlayersStanding(
        RankedState state,
        int points,
        string results,
        int opponent,
        RankedState newState,
        int newPoints
    )
    {
        var standing = Load(state, points);

        foreach (var result in results)
        {
            standing.AddResult(win: result == 'W', opponent);

            // A series can go on after the next login.
            standing = standing.Copy();
        }

        (standing.State, standing.RankedPoints).ShouldBe((newState, newPoints));
        errors.ShouldBeEmpty();
    }

    [Theory]
    [InlineData(1, 400)]
    [InlineData(2, 240)]
    public void EachEndedSeasonCutsThePointsAndIsRemembered(int seasons, int newPoints)
    {
        var standing = Load(Unlocked, points: 620);
        world.Clock.UtcNow = world.Clock.UtcNow.AddMonths(seasons);

        var rolledOver = standing.Copy();

        (rolledOver.State, rolledOver.RankedPoints, rolledOver.BestRankedPointsThisSeason).ShouldBe(
            (LockedNewSeasonPlacement, newPoints, newPoints)
        );
        rolledOver.SeasonRankedPointsHistory.Count().ShouldBe(seasons);
        var firstEnd = rolledOver.SeasonRankedPointsHistory.Last();
        (firstEnd.SeasonNumber, firstEnd.RankedPoints).ShouldBe((1, 620));

        // The player may have stayed logged in.
        standing.AddResult(win: true, opponentRankedPoints: 0);
        (standing.State, standing.RankedPoints).ShouldBe((LockedNewSeasonPlacement, newPoints));
    }

    [Fact]
    public void TheBestPointsOfTheSeasonSurviveALogin()
    {
        var standing = Load(Unlocked, points: 100);
        standing.RankedPoints = 60;

        standing.Copy().BestRankedPointsThisSeason.ShouldBe(100);
    }

    [Fact]
    public void SeasonsThatEndedUnderAWrongDateAreTakenBack()
    {
        var now = world.Clock.UtcNow;
        world.Clock.UtcNow = now.AddYears(1);
        var standing = Load(Unlocked, points: 320);
        standing.RankedPoints.ShouldBeLessThan(10);

        world.Clock.UtcNow = now;
        standing = standing.Copy();
        (standing.State, standing.RankedPoints).ShouldBe((Unlocked, 320));

        world.Clock.UtcNow = now.AddMonths(1);
        standing.Copy().SeasonRankedPointsHistory.ShouldHaveSingleItem().RankedPoints.ShouldBe(320);

        // The clock is corrected by a second when the season has just ended. It ends again, but costs no more points.
        var seasonEnd = DateTimeOffset.FromUnixTimeMilliseconds(RankedSeasons.Instance.seasons[0].SeasonEndUtcMillis);
        foreach (var (seconds, points) in ((int, int)[])[(1, 256), (-1, 320), (1, 256)])
        {
            world.Clock.UtcNow = seasonEnd.AddSeconds(seconds);
            standing = standing.Copy();
            standing.RankedPoints.ShouldBe(points);
        }
    }

    [Theory]
    [InlineData(Unlocked, 320, "WLL")]
    [InlineData(LockedLeaguePromotion, 270, "WW")]
    [InlineData(LockedBracketPromotion, 300, "L")]
    [InlineData(LockedBracketDemotion, 300, "L")]
    [InlineData(LockedNewSeasonPlacement, 256, "WLWL")]
    public void ASeriesGoesOnAfterAWrongDate(RankedState state, int points, string results)
    {
        var now = world.Clock.UtcNow;
        var standing = Load(state, points);
        foreach (var result in results)
            standing.AddResult(win: result == 'W', opponentRankedPoints: 0);
        var expected = Save(standing);

        world.Clock.UtcNow = now.AddMonths(2);
        standing = standing.Copy();
        world.Clock.UtcNow = now;

        Save(standing.Copy()).ShouldBe(expected);
    }

    [Theory]
    [InlineData(256, Unlocked)]
    [InlineData(192, LockedNewSeasonPlacement)]
    public void AnOlderSaveCanTakeASeasonsEndBackToo(int cutPoints, RankedState stateBefore)
    {
        const string OldEntry = """{ "seasonNumber": 1, "rankedPoints": 320 }""";
        var now = world.Clock.UtcNow;
        world.Clock.UtcNow = now.AddMonths(1);
        var standing = Load(LockedNewSeasonPlacement, cutPoints, season: 2, OldEntry);
        Save(standing).ShouldContain("""{"seasonNumber":1,"rankedPoints":320}""");

        world.Clock.UtcNow = now;
        standing = standing.Copy();

        (standing.State, standing.RankedPoints).ShouldBe((stateBefore, 320));
    }

    [Theory]
    [InlineData("")]
    [InlineData("WWWWW")]
    public void ADateInThePastCostsNoStanding(string resultsThisSeason)
    {
        var start = world.Clock.UtcNow;
        var standing = Load(Unlocked, points: 320);
        world.Clock.UtcNow = start.AddMonths(5);
        foreach (var result in resultsThisSeason)
            standing.AddResult(win: result == 'W', opponentRankedPoints: 100);
        standing = standing.Copy();
        var expected = Save(standing);

        // The computer's battery is flat, and the date is right again only after the first login.
        world.Clock.UtcNow = start;
        standing = standing.Copy();
        world.Clock.UtcNow = start.AddMonths(5);

        Save(standing.Copy()).ShouldBe(expected);
    }

    [Fact]
    public void TheLastSeasonGoesOnAndAStandingOfALaterOneIsKept()
    {
        RankedSeasons.Instance.seasons[^1].GetDaysUntilSeasonEnd(world.Clock.UtcNow.UtcDateTime).ShouldBeGreaterThan(3650);
        world.Clock.UtcNow = world.Clock.UtcNow.AddYears(50);

        RankedSeasons.Instance.GetCurrentSeason().ShouldBe(RankedSeasons.Instance.seasons[^1]);
        Load(Unlocked, points: 77, season: 9999).RankedPoints.ShouldBe(77);
        errors.Count.ShouldBe(1);
    }

    [Theory]
    [InlineData(3, 20, "Season 3 isn't consecutive with previous season")]
    [InlineData(2, 10, "Season 2 is before previous season")]
    public void SeasonsMustFollowEachOther(int number, long end, string message)
    {
        var table = new RankedSeasons
        {
            seasons = [new() { SeasonNumber = 1, SeasonEndUtcMillis = 10 }, new() { SeasonNumber = number, SeasonEndUtcMillis = end }],
        };

        Should.Throw<InvalidOperationException>(table.Validate).Message.ShouldBe(message);
    }

    [Fact]
    public void EveryLeagueAndSeasonHasItsSprite()
    {
        var sprites = JObject.Parse(File.ReadAllText(Path.Combine(Application.FindContent(), "pictures", "sprites.json")));
        var leagues = RankedLeagues.Instance;

        Enum.GetValues<RankedLeague>()
            .Select(leagues.GetLeagueSprite)
            .Append(leagues.GetUnrankedAndUnknownSprite())
            .Concat(RankedSeasons.Instance.seasons.Select(static season => season.SeasonCardBack))
            .ShouldAllBe(name => sprites.ContainsKey(name));
    }

    [Fact]
    public void ASeasonOfAThousandPlayersEndsWithTheStrongOnTop()
    {
        // A player's index is their strength. Over the whole range it spans 800 Elo points.
        var standings = Enumerable.Range(0, 1000).Select(_ => Load(LockedInitialPlacement, points: 0)).ToArray();
        for (var round = 0; round < 150; round++)
        {
            var byPoints = Enumerable.Range(0, standings.Length).OrderBy(player => standings[player].RankedPoints + world.Random.Next(20));
            foreach (var pair in byPoints.ToArray().Chunk(2))
            {
                var firstWins = world.Random.NextDouble() < 1 / (1 + Math.Pow(10, (pair[1] - pair[0]) * 0.8 / 400));
                var meanPoints = pair.Sum(player => standings[player].RankedPoints) / 2;
                standings[pair[0]].AddResult(firstWins, meanPoints);
                standings[pair[1]].AddResult(!firstWins, meanPoints);
            }
        }

        var meanByTenth = standings
            .Chunk(100)
            .Select(static tenth => (int)tenth.Average(static standing => standing.RankedPoints))
            .ToArray();
        meanByTenth.ShouldBeInOrder();
        standings.Index().OrderBy(static player => player.Item.RankedPoints).TakeLast(50).ShouldAllBe(static player => player.Index >= 700);
        TestContext.Current.TestOutputHelper!.WriteLine($"Mean points, weakest tenth first: {string.Join(", ", meanByTenth)}");
    }

    [Theory]
    [InlineData(MatchFlags.WonPvP, 0.2f, 0.3275f, 0.6f, 0f)]
    [InlineData(MatchFlags.LostPvP, 0.8f, 0.2975f, 0.5f, 0.18f)]
    [InlineData(MatchFlags.LostPvP, 0.2f, 0.2825f, 0.5f, 0.18f)]
    [InlineData(MatchFlags.WonAI, 0.2f, 0.275f, 0.6f, 0f)]
    public void ACasualResultMovesRatingAndWinRate(MatchFlags result, float opponent, float rating, float winRate, float aiChance)
    {
        var casual = new CasualMatchmakingData();
        casual.AddResult(result, [ProfileId.ForUser("bob")], opponent);

        var writer = new SimpleJsonWriter();
        writer.AddObject(casual.WriteJson);
        var loaded = new CasualMatchmakingData();
        loaded.ReadJson(new SimpleJsonReader(writer.ToJson()));

        loaded.CasualRating.ShouldBe(rating, tolerance: 1e-5f);
        loaded.WinRate.ShouldBe(winRate, tolerance: 1e-5f);
        loaded.LastOpponents.Count().ShouldBe(result.HasFlag(MatchFlags.PvP) ? 1 : 0);
        MatchmadeLobbyFormer.GetForcedAIChance(loaded).ShouldBe(aiChance, tolerance: 1e-5f);
    }

    [Fact]
    public void ThreeLossesInARowMakeAnAILikely()
    {
        var casual = new CasualMatchmakingData();
        for (var game = 0; game < 3; game++)
            casual.AddResult(MatchFlags.LostAI, [], opponentRating: 0);

        MatchmadeLobbyFormer.GetForcedAIChance(casual).ShouldBe(0.9f);
    }

    [Fact]
    public void APlayerWhoHasJustBeatenAnAIMeetsAPersonNext()
    {
        var casual = new CasualMatchmakingData();
        for (var game = 0; game < 8; game++)
            casual.AddResult(MatchFlags.LostPvP, [], opponentRating: 0);
        casual.AddResult(MatchFlags.WonAI, [], opponentRating: 0);

        MatchmadeLobbyFormer.GetForcedAIChance(casual).ShouldBe(0);
    }

    private static string Save(RankedMatchmakingData standing)
    {
        var writer = new SimpleJsonWriter();
        writer.AddObject(standing.WriteJson);
        return writer.ToJson();
    }

    private static RankedMatchmakingData Load(RankedState state, int points, int season = 1, string seasonHistory = "")
    {
        var json = $$"""
            { "state": {{(int)state}}, "rankedPoints": {{points}}, "bestRankedPointsThisSeason": {{points}}, "rankedGameCount": 20,
              "lockedStateStartGameNumber": 20, "winHistory": [], "activeSeasonNumber": {{season}}, "seasonRankedPointsHistory": [{{seasonHistory}}] }
            """;
        var standing = new RankedMatchmakingData();
        standing.ReadJson(new SimpleJsonReader(json));
        return standing;
    }
}
