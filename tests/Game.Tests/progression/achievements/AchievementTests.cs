public sealed class AchievementTests : PlayerTest
{
    private readonly List<string> completed = [];

    public AchievementTests() => Client.OnCompleted += achievement => completed.Add(achievement.achievementConfig.Name);

    private AchievementComponentClient Client => Ada.Half<AchievementComponentClient>();

    [Fact]
    public void SeveralStagesAtOnceAreAllPaidAndAnnouncedOnceAfterWhatTheyCaused()
    {
        ReachLevel(Order.Storm, level: 30);

        // The third stage pays a playmat, which is the first stage of another achievement.
        completed.ShouldBe(["HomeGround", "StormAdept"]);
        Ada.Credit("booster-storm").ShouldBe(1);
        Find("StormAdept").LastCompletedStage.ShouldBe(2);
        Find("TechAdept").totalProgress.ShouldBe(0);
        Find("Overachiever").totalProgress.ShouldBe(4);
        Ada.Get(Client.TotalAchievementPoints).ShouldBe(10 + 25 + 50 + 10);
    }

    [Fact]
    public void ALoginKeepsProgressAndTimesAndPaysNothingAgain()
    {
        ReachLevel(Order.Storm, level: 6);
        var time = FindOnServer("StormAdept").StageCompletionTimes.ShouldHaveSingleItem();
        Ada.LogOut();
        Cluster.SkipTime(TimeSpan.FromDays(1));
        Ada.LogIn();
        completed.Clear();
        Client.OnCompleted += achievement => completed.Add(achievement.achievementConfig.Name);

        ReachLevel(Order.Storm, level: 7);

        completed.ShouldBeEmpty();
        Ada.Credit("booster-storm").ShouldBe(1);
        FindOnServer("StormAdept").StageCompletionTimes.ShouldBe([time]);
        Client.Achievements.Count.ShouldBe(Server.Get(static () => AchievementDatabase.Instance.Count));
        var adept = Find("StormAdept");
        (adept.CurrentStageTitle(), adept.CurrentStageDesc(), adept.CurrentStageProgressText()).ShouldBe(
            ("Storm Adept II", "Reach Storm level 15.", "7 / 15")
        );
    }

    [Fact]
    public void AnAchievementOfAchievementsCompletesBeforeItsLastPart()
    {
        foreach (var order in OrderXPDictionary.qualifyingOrders)
            ReachLevel(order, level: 5);

        completed.TakeLast(2).ShouldBe(["SixPaths", "TechAdept"]);
    }

    [Fact]
    public void StarterDecksCountAsCardsAndHeroes()
    {
        foreach (var deck in new[] { "deck-storm", "deck-tech", "deck-dread" })
            Ada.Give(deck);

        Find("HallOfHeroes").totalProgress.ShouldBe(3);
        Find("Collector").totalProgress.ShouldBe(Ada.ServerHalf<CardLibraryServer>().OwnedCardTypes.Count());
    }

    [Fact]
    public void OnlyTheCurrentStageCounts()
    {
        AchievementStage[] stages =
        [
            new AchievementPlayGameStage(),
            new AchievementReachOrderLevelStage { order = Order.Any, targetProgress = 5 },
        ];
        var achievement = new Achievement(new AchievementConfig { stages = stages });
        var level = new AchievementXPData(orderLevel: 2, totalLevel: 4, Order.Storm);
        var match = new MatchLeaveData { hasMatchFinished = true };

        bool[] changes =
        [
            achievement.UpdateProgress(level),
            achievement.UpdateProgress(match),
            achievement.UpdateProgress(match),
            achievement.UpdateProgress(level),
        ];

        changes.ShouldBe([false, true, false, true]);
        achievement.totalProgress.ShouldBe(4);
    }

    [Fact]
    public void ACompletedStageKeepsItsOwnDescription()
    {
        Ada.DoOnServer<AchievementComponentServer>(static server =>
            server.UpdateAchievementProgress(PlayerProgressExt.CreateMatchRecord(MatchmakingType.Casual))
        );

        var victor = FindOnServer("Victor");
        victor.StageDesc(victor.achievementConfig.stages[0]).ShouldBe("Win 1 match.");
        victor.CurrentStageDesc().ShouldBe("Win 25 matches.");
    }

    private Achievement Find(string name) => Client.Achievements.Single(achievement => achievement.achievementConfig.Name == name);

    private Achievement FindOnServer(string name) =>
        Ada.ServerHalf<AchievementComponentServer>()
            .AchievementsInProgress()
            .Single(achievement => achievement.achievementConfig.Name == name);

    private void ReachLevel(Order order, int level)
    {
        Ada.DoOnServer<AchievementComponentServer>(server =>
            server.UpdateAchievementProgress(new AchievementXPData(level, totalLevel: 1, order))
        );
        Cluster.Step(frames: 2);
    }
}
