using Tarvel.Infrastructure;

public sealed class OnboardingTests : PlayerTest
{
    private OnboardingControllerClient Onboarding => Ada.Half<OnboardingControllerClient>();

    private MissionComponentClient Missions => Ada.Half<MissionComponentClient>();

    private TutorialMatch NextTutorial => Ada.ServerHalf<OnboardingControllerServer>().GetNextTutorialMatch();

    [Fact]
    public void ANewClientKnowsOfItsTrainingAsSoonAsItIsLoggedIn()
    {
        var bob = Cluster.StartClient(Server);

        var hasCompletedTraining = bob.Call<bool>(done =>
            bob.Client.Login(null, (LoginResultCode _) => done(bob.Half<OnboardingControllerClient>().CompletedTrainingGames()))
        );

        hasCompletedTraining.ShouldBeFalse();
    }

    [Fact]
    public void OnlyWinsAdvanceTheTutorialsAndALoginDoesNotRestartThem()
    {
        NextTutorial.ShouldBe(TutorialMatch.Match1);
        Ada.CountMatch(MatchmakingType.None);
        Ada.CountMatch(MatchmakingType.None, hasWon: false);
        Ada.LogOut();
        Ada.LogIn();
        NextTutorial.ShouldBe(TutorialMatch.Match2);
        Missions.ActiveHiddenMissions.Count.ShouldBe(1);

        Ada.CountMatch(MatchmakingType.None);
        Ada.CountMatch(MatchmakingType.None);

        NextTutorial.ShouldBe(TutorialMatch.None);
        Onboarding.CompletedTrainingGames().ShouldBeTrue();
        Onboarding.OnboardingProgress.ShouldBe(0);
    }

    [Fact]
    public void BeatingAnOrderInPracticeGivesItsPlayableDeckOnce()
    {
        Ada.SkipOnboarding(progress: 0);
        foreach (var deckId in new[] { "Astral", "Dread", "Nature", "Storm", "Storm", "Tech" })
            Ada.CountMatch(MatchmakingType.None, aiDeckId: deckId);

        Ada.DoOnServer<DeckListServer>(list =>
        {
            list.AllDecks.Count().ShouldBe(6);
            list.AllDecks.ShouldAllBe(deck => deck.Validate(Ada.ServerHalf<CardLibraryServer>()));
        });
        var marks = Ada.Half<NewItemTrackerClient>();
        marks.GetNewItemsCount("onboarding", "unlocks").ShouldBe(6);
        marks.GetNewItemsCount("collections", "decks").ShouldBe(6);
        Cluster.Errors.ShouldBeEmpty();
    }

    [Fact]
    public void TheLastMissionUnlocksDailyMissions()
    {
        Ada.SkipOnboarding(progress: 4);
        Missions.AreDailyMissionsUnlocked.ShouldBeFalse();
        Ada.CountMatch(MatchmakingType.None);
        Onboarding.OnboardingProgress.ShouldBe(4);

        Ada.CountMatch(MatchmakingType.Casual);
        Ada.LogOut();
        Ada.LogIn();

        Onboarding.OnboardingProgress.ShouldBe(5);
        Ada.ServerHalf<OnboardingControllerServer>().IsOnboardingComplete.ShouldBeTrue();
        Missions.AreDailyMissionsUnlocked.ShouldBeTrue();
    }
}
