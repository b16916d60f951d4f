using Newtonsoft.Json.Linq;
using Tarvel.Infrastructure;

/// <summary>What a player is given for the record of a match.</summary>
public sealed class MatchEndTests : PlayerTest
{
    [Theory]
    [InlineData(5, 0)]
    [InlineData(6, 1)]
    public void AWinCountsEverywhereButForAchievementsOnlyAfterSixActions(int numActions, int achievementProgress)
    {
        var record = Server.Get(static () => PlayerProgressExt.CreateMatchRecord(MatchmakingType.Casual));
        record.deckId = "Storm";
        record.numActions = numActions;
        var playThree = Server.Get(static () => MissionDatabase.Instance["PlayThree"]);
        var cardId = Server.Get(static () => CardsAsset.Instance.First(static deck => deck.Id == "Storm").Hero.id);
        Ada.DoOnServer<MissionComponentServer>(missions => missions.AwardNewDailyMission(playThree));
        Ada.DoOnServer<CardLibraryServer>(library =>
        {
            var xp = library.xpCurve.GetXPStartForLevel(2) - 1;
            library.AddPhysicalCopy(cardId, vexilTagId: 5, TagClaimMode.SINGLE, xp);
        });

        var digest = HandleMatchEnd(record);

        digest.missions.Single(mission => mission.missionType == playThree).progressCount.ShouldBe(1);
        Ada.Half<AchievementComponentClient>()
            .Achievements.Single(static achievement => achievement.achievementConfig.Name == "Victor")
            .totalProgress.ShouldBe(achievementProgress);
        digest.numberOfCardsLevelledUp.ShouldBe(1u);
        Ada.ServerHalf<MatchmakingProfileServer>().CasualMatchmakingData.WasLastMatchAIWin.ShouldBeTrue();
    }

    [Fact]
    public void ARankedWinIsWorthMoreIfTheMeanOfBothPlayersIsHigher()
    {
        Ada.DoOnServer<MatchmakingProfileServer>(static profile =>
        {
            for (var game = 0; game < RankedLeagues.GAMES_FOR_INITIAL_PLACEMENT; game++)
                profile.RankedMatchmakingData.AddResult(win: false, opponentRankedPoints: 0);
            profile.RankedMatchmakingData.RankedPoints = 43;
        });
        var record = new MatchLeaveData
        {
            matchmakingType = MatchmakingType.Ranked,
            hasMatchFinished = true,
            wasPlayerWinner = true,
            players = [CreatePlayer(Ada.ProfileId, points: 43), CreatePlayer(ProfileId.ForUser("bob"), points: 100)],
        };

        HandleMatchEnd(record).rankedDataAfterMatch!.RankedPoints.ShouldBe(46);
        Ada.Half<MatchmakingProfileClient>().RankedMatchmakingData!.RankedPoints.ShouldBe(46);

        static LobbyPlayer CreatePlayer(ProfileId id, int points) =>
            LobbyPlayer.CreateLobbyPlayer(id, displayName: null, new JObject { [LobbyPlayerExt.RankedPointsKey] = points });
    }

    [Fact]
    public void AMatchEndsAlsoIfItsHeroWasDeletedMeanwhile()
    {
        const int DeletedHeroId = 999;
        var deck = new JObject { ["id"] = "own", ["cards"] = Convert.ToBase64String(BitConverter.GetBytes(DeletedHeroId)) };
        var player = LobbyPlayer.CreateLobbyPlayer(Ada.ProfileId, displayName: null, new JObject { [LobbyPlayerExt.DeckKey] = deck });

        var digest = HandleMatchEnd(new MatchLeaveData { players = [player] });

        digest.playersInMatch.ShouldHaveSingleItem().selectedDeckHeroId.ShouldBeNull();
    }

    private MatchEndDigest HandleMatchEnd(MatchLeaveData record)
    {
        var digest = Server.Get(() => Ada.ServerHalf<ActiveMatchPlayerServer>().HandleMatchEnd(record)!);
        Cluster.Step(frames: 2);
        return digest;
    }
}
