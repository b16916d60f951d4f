/*
 * Presses the buttons of the developers' test panel on a game board and checks that the board can
 * still be played. Every test starts from a two-player game, since the constructor presses the
 * begin button and waits for the intro. BeginAndPlay starts a fresh game and checks its opening
 * state, then ShouldBePlayable tries the board with the pointer.
 */
using static UIDialogManager;

public sealed class UIDebugTests : IDisposable
{
    private const double IntroSeconds = 6;

    private readonly TestScene scene = new(BoardScene.WithTestPanel);

    public UIDebugTests() => Begin();

    private static UIDialogManager Dialogs => UIManager.GetDialogManager()!;

    private UIDebug Panel => scene.Find<UIDebug>();

    private List<Button> Buttons => Panel.Object.GetAllInChildren<Button>(includeInactive: true);

    /// <summary>All buttons but those that leave the scene.</summary>
    private List<Button> BoardButtons => Buttons.FindAll(static button => button.Object.Parent!.Name != "Scenes page");

    public void Dispose() => scene.Dispose();

    [Fact]
    public void EveryButtonCanBePressed()
    {
        // Guards against an empty or shortened list, with which the loop would pass without
        // testing much.
        BoardButtons.Count.ShouldBeGreaterThan(80);
        foreach (var button in BoardButtons)
        {
            Press(button);
            scene.Wait(button.Object.Name.StartsWith("Begin", StringComparison.Ordinal) ? IntroSeconds : 0.6);
        }
        BeginAndPlay();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void BeginGameGivesAUsableBoardAfterRandomPresses(int seed)
    {
        // The fixed seed makes a failing run repeat the same presses and pauses.
        var random = new Random(seed);
        var buttons = BoardButtons;
        for (var round = 0; round < 5; round++)
        {
            for (var press = 0; press < 100; press++)
            {
                Press(buttons[random.Next(buttons.Count)]);
                // Adds 0 to 3 frames (at most 0.15 s) to the one that Click waits, so a press can
                // land while an earlier one is still playing out.
                scene.Wait(random.Next(4) * TestScene.FrameSeconds);
            }
            BeginAndPlay();
        }
    }

    [Theory]
    [InlineData("Pick hero")]
    [InlineData("Pick buffs")]
    public void ClosingAllDialogsTakesTheBlockersOfAPickDown(string button)
    {
        Press(button);
        Panel.CloseAllDialogs();
        ShouldBePlayable();
    }

    [Fact]
    public void TheElementButtonAsksForAnElement()
    {
        Press("Pick element");
        Dialogs.GetOpenDialogs().ShouldBe(DialogFlag.ElementPickerDialog);
    }

    [Fact]
    public void PassingDrawsForBothPlayersInTurn()
    {
        (int, int)[] handsAfterPass = [(5, 5), (5, 6), (6, 6)];
        // The game opens with 4 and 5 cards. The passes then give one card each to player 0,
        // player 1 and player 0 again.
        foreach (var hands in handsAfterPass)
        {
            scene.Click("End turn");
            scene.Wait(3);
            (UIManager.GetNumCardsInHand(0), UIManager.GetNumCardsInHand(1)).ShouldBe(hands);
        }
    }

    [Fact]
    public void TheComboNeedsTwoLightningCardsAndKeepsTheNewestTwo()
    {
        Panel.OpenComboDialog();
        Dialogs.GetOpenDialogs().ShouldBe(DialogFlag.ComboDialog, "the opening hand can pay");

        Panel.ExampleSetHand();
        Panel.OpenComboDialog();
        var combo = Dialogs.GetComboDialog();
        var lightning = combo.GetDialogData().FindAll(static card => card.m_selectable);
        lightning.Count.ShouldBe(3);
        foreach (var card in lightning)
            combo.UserDroppedCardOnDestination(0, card.m_runtimeCardID, card.m_assetID);
        // The destination holds two cards, so the third drop pushes out the first and the last two
        // remain.
        combo
            .GetDestinationCards()
            .Select(static card => card.GetAssetID())
            .ShouldBe(lightning.Skip(1).Select(static card => card.m_assetID));
        scene.Wait(1);
        scene.Click("OK");
        scene.Messages.ShouldContain(static text => text.Contains("User paid for combo card..."));

        Panel.ClearHand();
        // An empty hand can't pay: a popup opens instead of the combo dialog.
        Panel.OpenComboDialog();
        (Dialogs.GetOpenDialogs(), UIPopupDialog.IsOpen).ShouldBe((DialogFlag.None, true));
    }

    [Theory]
    [InlineData("Card benchmark", TestScenes.CardBenchmark)]
    [InlineData("Effects", TestScenes.Effects)]
    [InlineData("Dissolve", TestScenes.Dissolve)]
    public void AnotherSceneTakesThePlaceOfTheBoard(string button, string name)
    {
        Press(button);
        scene.Wait(1);
        scene.World.Scenes.IsLoaded(name).ShouldBeTrue();
        UIManager.Instance.ShouldBeNull();
    }

    [Fact]
    public void AMatchHidesThePanel()
    {
        // A second board is added beside the panel, and starting a match on it is what hides the
        // panel.
        var view = scene.World.Add(BoardScene.View.Build()).Get<UIGameBoard>()!;
        view.BeginGame(0, new GameConfig(2, MatchmakingType.Casual, 0) { PlayerNames = ["A", "B"] }, isCouchPlay: true, warmStart: true);
        Panel.IsLive.ShouldBeFalse();
    }

    private void Begin()
    {
        Press("Begin, 2 players");
        scene.Wait(IntroSeconds);
    }

    /// <summary>
    /// Single fails on a missing or repeated name, so a button pressed by name must be unique on
    /// the panel.
    /// </summary>
    private void Press(string name) => Press(Buttons.Single(button => button.Object.Name == name));

    /// <summary>Clicks a button, and first the tab of its page if that is folded away.</summary>
    private void Press(Button button)
    {
        // The page "Scenes page" belongs to the tab "Scenes". The tab itself must sit under an
        // active parent, or this call would go on to look for a tab of the tab.
        if (button.Object.Parent is { IsActive: false } page)
            Press(page.Name.Replace(" page", ""));
        scene.Click(button.Object);
    }

    private void BeginAndPlay()
    {
        Begin();
        Dialogs.GetOpenDialogs().ShouldBe(DialogFlag.None);
        (UIManager.GetNumCardsInHand(0), UIManager.GetNumCardsInHand(1)).ShouldBe((4, 5));
        UIManager.GetAllBuffLaneCards(1)!.Count.ShouldBe(5);
        ShouldBePlayable();
    }

    /// <summary>With the pointer: drags a hand card into the lane, and opens the dialogs of a buff and a hero.</summary>
    private void ShouldBePlayable()
    {
        var mouse = new ScriptedMouse(scene.World);
        var card = mouse.FindPixel(UIManager.GetCardsInHand()![0].Object.Children[0]).ShouldNotBeNull();
        // The drag plays out during the wait below. It counts on 4 cards in hand and an empty
        // lane, as after Begin, and moves one card across, which gives 3 and 1.
        Panel.Run(mouse.Drag(card, ScriptedMouse.PixelOf(UIManager.GetBuffLane(0)!.Rect)));
        scene.Wait(1.5);
        (UIManager.GetNumCardsInHand(0), UIManager.GetAllBuffLaneCards(0)!.Count).ShouldBe((3, 1));

        // The first target is the card just dragged in, the second the opponent's hero. Both open
        // the same dialog, which is closed each time so that the next target can be clicked.
        SceneObject[] targets = [UIManager.GetBuffLaneCard(0, index: 0)!.Object, UIManager.GetHero(1)!.Object];
        foreach (var target in targets)
        {
            scene.Click(target);
            Dialogs.GetOpenDialogs().ShouldBe(DialogFlag.HeroDialog);
            Panel.CloseHeroDialog();
            scene.Wait(0.5);
        }
    }
}
