// The buttons: a row of tabs at the top right, and the buttons of the chosen tab at the bottom right.
public sealed partial class UIDebug
{
    public const string CanvasName = "DebugUICanvas";

    private const float PanelWidth = 396;

    private readonly List<SceneObject> pages = [];

    /// <summary>Declares the panel's canvas. Its buttons are built when it is first shown, so a match does not pay for them.</summary>
    public static SceneObject Build()
    {
        var canvas = UIRoot.Canvas(CanvasName, UILayers.Toast);
        canvas.Add(new UIDebug());
        return canvas;
    }

    protected override void OnStarted()
    {
        UICore.Instance.Init();
        TestScenes.Register();

        List<(string, Action)> tabs = [];
        foreach (var (name, buttons) in ListPages())
        {
            var page = TestScenes.ButtonGrid($"{name} page", Rects.At(1, 0, PanelWidth, 0, -4, 4), columns: 3, buttons);
            pages.Add(Object.Add(page.Hidden()));
            tabs.Add((name, () => TogglePage(page)));
        }
        tabs.Add(("Close all", CloseAllDialogs));
        Object.Add(TestScenes.ButtonGrid("Tabs", Rects.At(1, 1, PanelWidth, 0, -4, -4), tabs.Count, tabs));
        TogglePage(pages[0]);
    }

    /// <summary>The tab of the open page folds it away, to uncover a dialog.</summary>
    private void TogglePage(SceneObject chosen)
    {
        foreach (var page in pages)
            page.IsActive = page == chosen && !page.IsActive;
    }

    private (string Name, (string, Action)[] Buttons)[] ListPages() =>
        [
            (
                "Game",
                [
                    ("Begin, 2 players", () => BeginGame(2)),
                    ("Begin, 3 players", () => BeginGame(3)),
                    ("Begin, 4 players", () => BeginGame(4)),
                    ("Begin, 5 players", () => BeginGame(5)),
                    ("Set callbacks", SetupUICallbacks),
                    ("Set heroes", SetHeros),
                    ("SetHand", ExampleSetHand),
                    ("Clear hand", ClearHand),
                    ("Pass", OnPassClicked),
                    ("Draw Vessa", AddVessaCardToHand),
                    ("Draw Orrin", AddOrrinCardToHand),
                    ("Deal to him", DealToPlayer2),
                    ("His hand: 5", SetHandP2_5),
                    ("His hand: 20", SetHandP2_20),
                    ("Swap his buffs", TestSwapCards),
                    ("Remove my buff", RemoveFirstBuff_ME),
                    ("Remove his buff", RemoveFirstBuff_HIM),
                    ("Clear my lane", ClearBuffLane),
                    ("Set discard piles", SetDiscardPile),
                    ("Clear my pile", ClearDiscardPile),
                ]
            ),
            (
                "Flights",
                [
                    ("My deck to hero", DeckToHero_Me),
                    ("My deck to pile", DeckToDiscard_Me),
                    ("My deck to deck", DeckToDeck_Me),
                    ("My deck to lane", DeckToBuffLane_Me),
                    ("My pile to hand", DiscardToHand_Me),
                    ("My pile to hero", DiscardToHero_Me),
                    ("My pile to deck", DiscardToDeck_Me),
                    ("My pile to lane", DiscardToBuffLane_Me),
                    ("My hero to pile", HeroToDiscard_Me),
                    ("My hero to deck", HeroToDeck_Me),
                    ("His deck to hero", DeckToHero_Him),
                    ("His deck to pile", DeckToDiscard_Him),
                    ("His deck to deck", DeckToDeck_Him),
                    ("His deck to lane", DeckToBuffLane_Him),
                    ("His pile to hand", DiscardToHand_Him),
                    ("His pile to hero", DiscardToHero_Him),
                    ("His pile to deck", DiscardToDeck_Him),
                    ("His pile to lane", DiscardToBuffLane_Him),
                    ("His hero to pile", HeroToDiscard_Him),
                    ("His hero to deck", HeroToDeck_Him),
                    ("His hand to deck", OpponentHandToDeck),
                    ("He plays a buff", OpponentPlayBuff),
                    ("He plays an item", OpponentPlayItem),
                    ("He plays an action", OpponentPlayAction),
                ]
            ),
            (
                "In play",
                [
                    ("Show card", OpenCardInPlayDialog),
                    ("From hero", OpenCardInPlayDialog_FromHero),
                    ("From deck", OpenCardInPlayDialog_FromDeck),
                    ("From pile", OpenCardInPlayDialog_FromDiscard),
                    ("From lane", OpenCardInPlayDialog_FromBuffLane),
                    ("From hand", OpenCardInPlayDialog_FromHand),
                    ("Hide card", CloseCardInPlayDialog),
                    ("To hero", CloseCardInPlayDialog_ToHero),
                    ("To deck", CloseCardInPlayDialog_ToDeck),
                    ("To pile", CloseCardInPlayDialog_ToDiscard),
                    ("To lane", CloseCardInPlayDialog_ToBuffLane),
                    ("To hand", CloseCardInPlayDialog_ToHand),
                ]
            ),
            (
                "Dialogs",
                [
                    ("Open hero", OpenHeroDialog),
                    ("Minimise hero", MinHeroDialog),
                    ("Maximise hero", MaxHeroDialog),
                    ("Close hero", CloseHeroDialog),
                    ("Set buff flag", OpenBuffDialog),
                    ("Clear buff flag", CloseBuffDialog),
                    ("Pick hero", OpenPickHeroDialog),
                    ("Pick buffs", OpenPickBuffsDialog),
                    ("Pay combo", OpenComboDialog),
                    ("Pick element", ShowPickElementDialog),
                    ("Pick family", ShowPickFamilyDialog),
                    ("Pick category", ShowPickCardCategoryDialog),
                    ("Public knowledge", ShowPublicKnowledgeDialog),
                    ("Test popup", ShowTestPopup),
                    ("Player error", PlayerErrorDialog),
                    ("Tutorial 1", TutorialPopup1),
                    ("Tutorial 2", TutorialPopup2),
                    ("Tutorial 3", TutorialPopup3),
                    ("Tutorial 4", TutorialPopup4),
                    ("Tutorial 5", TutorialPopup5),
                    ("Your turn", ShowYourTurn),
                    ("Opponent's turn", ShowOpponentsTurn),
                ]
            ),
            (
                "Scenes",
                [
                    ("Card benchmark", () => LoadScene(TestScenes.CardBenchmark)),
                    ("Effects", () => LoadScene(TestScenes.Effects)),
                    ("Dissolve", () => LoadScene(TestScenes.Dissolve)),
                ]
            ),
        ];
}
