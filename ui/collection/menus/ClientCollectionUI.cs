using static ClientSelectDeckUI.SelectDeckUIOptions;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>The menu of cards, decks and cosmetics.</summary>
public sealed class ClientCollectionUI : IllustratedMenuUI, IRegisteredUI
{
    public ClientCollectionUI() => PageTitle = "Collection";

    public static void CardLibrarySelected() =>
        ClientUI.Instance.SwitchScreen<ClientDeckBuilderUI>()?.Configure(deck: null, ClientDeckBuilderUI.BuildDeckUIOptions.ShowStats);

    public static void DecksSelected()
    {
        var import = World.Current.Application.IsDevelopmentBuild ? AllowImport : 0;
        ClientSelectDeckUI.ConfigureAndShow(
            AllowCreate | AllowEdit | AllowDelete | AllowDuplication | import,
            onDeckSelectedCallback: null
        );
    }

    public static void CollectablesSelected() => ClientUI.Instance.SwitchScreen<ClientCollectablesUI>();

    protected override IReadOnlyList<IntermediateMenuOption> CreateOptions() =>
        [
            Entry(
                "Card Library",
                "hall",
                "collections/cards",
                CardLibrarySelected,
                Face(1025, -68, -12),
                Face(3016, 68, 12),
                Face(3004, 0, 0)
            ),
            Entry("Decks", "sanctum", "collections/decks", DecksSelected, Back(30, 10), Back(16, 5), FirstDeck()),
            Entry(
                "Cosmetics",
                "quiet",
                "collections/collectables",
                CollectablesSelected,
                Picture(CardRect(170, -44, 40), new CoverImage(Sprites["back-mountain"]) { CornerRadius = 9 }).Tilted(-10),
                Kit.Avatar(Center(170, 170, 66, -14), new CoverImage(Sprites["avatar-tiger"])),
                Kit.Icon("stamp-dragon-head", Center(130, 130, -50, -104))
            ),
        ];

    private static SceneObject Face(int cardId, float x, float degrees) =>
        UICardSimple
            .Build(CardRect(degrees == 0 ? 180 : 140, x, -Math.Abs(degrees)), new UICardSimple { Asset = CardsAsset.FindCard(cardId) })
            .Tilted(degrees);

    private static SceneObject Back(float x, float degrees) =>
        Picture(CardRect(196, x - 14), new CoverImage(LocalPlayer.User!.CardBack?.GetSprite()) { CornerRadius = 10 }).Tilted(degrees);

    private static SceneObject FirstDeck()
    {
        var tile = new UIDeck();
        var tree = tile.Build(CardRect(196, -14));
        tile.Deck = LocalPlayer.Get<DeckListClient>()!.AllDecks.FirstOrDefault(static deck => deck.HasHero);
        return tree;
    }
}
