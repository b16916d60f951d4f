public sealed class EndOfMatchTests : IDisposable
{
    private readonly TestShell shell = new TestShell().StartAtMainMenu();

    private ClientEndMatchOverlayUI Overlay => shell.UI.GetOverlay<ClientEndMatchOverlayUI>()!;

    [Fact]
    public void TheSequencesFollowTheDigest()
    {
        var standing = RankedStandings.Create(RankedState.Unlocked, 75);
        var everything = RankedStandings.CreateDigest(hasWon: true, standing, standing);
        everything.numberOfCardsLevelledUp = 2;
        everything.missions = SampleResults.Missions();
        Show(everything)
            .ShouldBe([
                nameof(ClientRankedProgressUI),
                nameof(ClientAwardExperienceUI),
                nameof(ClientCardLevelUpUI),
                nameof(ClientMissionAwardUI),
            ]);

        var hiddenMission = new ActiveMission(OnboardingConfig.Instance.entryPointMission);
        Show(new MatchEndDigest { missions = [hiddenMission], numberOfCardsLevelledUp = 1 }).ShouldBe([nameof(ClientCardLevelUpUI)]);
    }

    [Theory]
    [InlineData(3, "Loot Chest!")]
    [InlineData(4, "Mega Chest!")]
    [InlineData(14, "Loot Chest!")]
    [InlineData(19, "Mega Chest!")]
    public void ACrossedLevelAnnouncesItsChest(int levelBefore, string chest)
    {
        var digest = SampleResults.Victory();
        digest.userLevel = levelBefore;
        Overlay.ShowEndMatchUI(digest, showRematchOptions: false);

        var award = shell.UI.GetSequence<ClientAwardExperienceUI>()!;
        shell.WaitUntil(() => award.finished);

        shell.Shows(chest).ShouldBeTrue();
        shell.Shows("Level 7").ShouldBeTrue();
        award.Object.GetInChildren<Slider>()!.Value.ShouldBe(0.2f, tolerance: 0.011f);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(3, false)]
    public void TheMissionAwardClosesByItselfOnlyIfAllAreComplete(int missionCount, bool closes)
    {
        shell.UI.RunSequence<ClientMissionAwardUI>(award =>
        {
            award.screenMode = ClientMissionAwardUI.ScreenMode.Complete;
            award.missions = SampleResults.Missions()[..missionCount];
        });

        shell.WaitUntil(() => shell.Shows("+ "));
        shell.Cluster.Advance(10);

        shell.UI.SequenceIsRunning.ShouldBe(!closes);
    }

    [Fact]
    public void AStarterDeckFliesIntoTheCollectionAndTheNextCanBeSkipped()
    {
        var badge = shell.UI.GetScreen<ClientMainMenuUI>()!.CollectionsUnseenBadge;
        var decks = World.Current.Resources.Get<AIDeckTables>()!.starterDecks;
        var countBefore = badge.BadgeCount;
        foreach (var deck in decks[..2])
            shell.UI.RunSequence<ClientAwardStarterUI>(award => award.deckToOpen = deck);

        shell.WaitUntil(() => shell.Shows("You won an Astral deck!"));
        shell.WaitUntil(() => shell.Shows("You won a Dread deck!"));
        shell.Press("Skip");
        shell.WaitUntil(() => !shell.UI.SequenceIsRunning);

        (badge.BadgeCount - countBefore).ShouldBe(decks[0].Distinct.Length);
    }

    public void Dispose() => shell.Dispose();

    private List<string> Show(MatchEndDigest digest)
    {
        Overlay.ShowEndMatchUI(digest, showRematchOptions: true);
        var shown = shell.ClickThroughSequences();
        Overlay.IsLive.ShouldBeFalse();
        return shown;
    }
}
