using Tarvel.Infrastructure;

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
    [InlineData("stranger", true, true, "Add Friend", "Rematch")]
    [InlineData("stranger", true, false, "Add Friend")]
    [InlineData("stranger", false, true, "Add Friend")]
    [InlineData("friend", true, true, "Rematch")]
    [InlineData("private", true, true, "Rematch")]
    public void TheButtonsFollowTheDigest(string opponent, bool allowRematch, bool showRematchOptions, params string[] expected)
    {
        var digest = SampleResults.Victory();
        digest.allowRematch = allowRematch;
        digest.playersInMatch[1].isFriend = opponent == "friend";
        digest.playersInMatch[1].inPrivateMode = opponent == "private";

        Overlay.ShowEndMatchUI(digest, showRematchOptions);
        shell.Player.Do(() => shell.Player.Match.RematchOffered("another match"));
        shell.Wait(0.1);

        shell.Shows("Accept Rematch").ShouldBeFalse();
        ((string[])["Add Friend", "Rematch"]).Where(shell.Shows).ShouldBe(expected);
    }

    [Fact]
    public void TheWalletStandsStillUntilTheAwardsAreOver()
    {
        shell.Player.GiveDeck(PlayerMatchExt.DefaultDeckId);
        shell.StartPractice();
        shell.WaitForBoard();
        shell.Forfeit();
        shell.WaitForMatchEnd();
        var amount = shell.UI.TopBarOverlay.GetCurrencyDisplay(ProgressionConfig.Instance.basicCurrency)!.Text;
        var amountBefore = amount.Text;

        shell.Player.Give("basiccurrency", 5);
        amount.Text.ShouldBe(amountBefore);

        shell.ClickThroughSequences();
        amount.Text.ShouldNotBe(amountBefore);
    }

    [Theory]
    [InlineData(true, "StingWinMountain", "CrowdCheer")]
    [InlineData(false, "StingLose", "CrowdDisappointed")]
    public void TheResultIsHeardAndPays(bool hasWon, params string[] sounds)
    {
        var digest = SampleResults.Victory();
        digest.wasWinner = digest.awardedVictoryGold = hasWon;

        Overlay.ShowEndMatchUI(digest, showRematchOptions: false);
        shell.Wait(1);

        sounds.ShouldAllBe(sound => shell.Player.Get(() => PlayingSounds.Count(sound)) == 1);
        shell.Shows("5 Coins").ShouldBe(hasWon);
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
        ShowMissions(ClientMissionAwardUI.ScreenMode.Complete, [.. SampleResults.Missions()[..missionCount]]);

        shell.WaitUntil(() => shell.Shows("+ "));
        shell.Cluster.Advance(10);

        shell.UI.SequenceIsRunning.ShouldBe(!closes);
        var paid = shell.World.FindAll<Label>().Count(static label => label.IsLive && label.Text.StartsWith("+ "));
        paid.ShouldBe(closes ? 0 : 1, "only a complete mission pays");
    }

    [Fact]
    public void ACompletedMissionCountsItsRewardUpInTheTopBar()
    {
        shell.Player.Give("basiccurrency", 100);
        var mission = SampleResults.Missions()[0];
        var reward = mission.missionType.rewards.ShouldHaveSingleItem();
        var amount = shell.UI.TopBarOverlay.GetCurrencyDisplay((CurrencyAsset)reward.rewardType!)!.Text;

        ShowMissions(ClientMissionAwardUI.ScreenMode.Complete, mission);
        shell.WaitUntil(() => shell.Shows("+ "));
        amount.Text.ShouldBe($"{100 - reward.rewardAmount}");

        shell.WaitUntil(() => !shell.UI.SequenceIsRunning);
        amount.Text.ShouldBe("100");
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Return)]
    [InlineData(Key.KeypadEnter)]
    public void AKeyPressesContinue(Key key)
    {
        var award = shell.UI.GetSequence<ClientAwardExperienceUI>()!;
        Overlay.ShowEndMatchUI(SampleResults.Victory(), showRematchOptions: false);
        shell.WaitUntil(() => award.finished);

        shell.Type(key);

        shell.WaitUntil(() => !award.IsLive);
    }

    [Theory]
    [InlineData(Key.None)]
    [InlineData(Key.Escape)]
    [InlineData(Key.Return)]
    public void NoPageEndsBeforeItHasAppeared(Key key)
    {
        const double SecondsBetweenPresses = 0.1;
        var standing = RankedStandings.Create(RankedState.Unlocked, 75);
        var digest = RankedStandings.CreateDigest(hasWon: false, standing, standing);
        digest.numberOfCardsLevelledUp = 2;
        digest.missions = SampleResults.Missions();
        Overlay.ShowEndMatchUI(digest, showRematchOptions: false);
        shell.WaitUntil(() => shell.CurrentSequence is not null);

        List<Type> pageOfEachPress = [];
        while (shell.CurrentSequence is { } page)
        {
            pageOfEachPress.Add(page.GetType());
            if (key == Key.None)
                shell.Press(page.Object.GetAllInChildren<Button>().First(static button => button.Object.Name == "Continue").Object);
            else
                shell.Type(key);
            shell.Wait(SecondsBetweenPresses);
        }

        var pressesOnPages = pageOfEachPress.CountBy(static page => page).ToList();
        pressesOnPages.Count.ShouldBe(4);
        pressesOnPages.ShouldAllBe(static page => page.Value >= 4);
    }

    [Theory]
    [InlineData(Key.None)]
    [InlineData(Key.Escape)]
    [InlineData(Key.Return)]
    public void NewMissionsFlyIntoTheMainMenu(Key key)
    {
        var badge = shell.UI.GetScreen<ClientMainMenuUI>()!.MissionsBadge;
        var countBefore = badge.BadgeCount;
        ShowMissions(ClientMissionAwardUI.ScreenMode.Award, [.. SampleResults.Missions()]);
        shell.Wait(2);
        badge.BadgeCount.ShouldBe(countBefore);

        if (key == Key.None)
            shell.Press(shell.CurrentSequence!.Object);
        else
            shell.Type(key);
        shell.WaitUntil(() => !shell.UI.SequenceIsRunning);

        badge.BadgeCount.ShouldBe(countBefore + 3);
    }

    [Fact]
    public void AStarterDeckIsLaidOutByCostAndThenByElement()
    {
        foreach (var deck in World.Current.Resources.Get<AIDeckTables>()!.starterDecks)
        {
            var groups = ClientAwardStarterUI.GroupCards(deck).ToList();

            groups.Sum(static group => group.Count).ShouldBe(deck.Deck.Count());
            var order = groups.ConvertAll(static group => (-group.Card.CostInCards, group.Card.IsCombo ? 0 : (int)group.Card.element));
            order.ShouldBe(order.Order());
        }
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

    private void ShowMissions(ClientMissionAwardUI.ScreenMode mode, params List<ActiveMission> missions) =>
        shell.UI.RunSequence<ClientMissionAwardUI>(award =>
        {
            award.screenMode = mode;
            award.missions = missions;
        });

    private List<string> Show(MatchEndDigest digest)
    {
        Overlay.ShowEndMatchUI(digest, showRematchOptions: true);
        var shown = shell.ClickThroughSequences();
        Overlay.IsLive.ShouldBeFalse();
        return shown;
    }
}
