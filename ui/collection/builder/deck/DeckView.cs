using System.Numerics;
using static Engine.UI.Rects;
using static ScreenParts;

/// <summary>The right side of the deck builder: the deck's name, its hero, and its cards as rows. Cards are dropped on it.</summary>
public sealed class DeckView : Component
{
    private readonly Image dropGlow = Halo(Fill(-17), Green).Get<Image>()!;

    private SceneObject deckSlotHeroBackground = null!;
    private SceneObject deckSlotContainer = null!;
    private SceneObject emptyDeckText = null!;
    private ScrollView scrollView = null!;

    public TextField deckNameInput { get; } = new() { Label = new(), Limit = UserDeck.MAX_DECK_NAME_LENGTH };

    public Toggle deckStatsButton { get; } = new();

    public UIOnDropReceiver deckDropReceiver { get; } = new();

    public UIDeckSlot heroCard { get; } = new(UIDeckSlot.Style.Hero);

    /// <summary>It has one slot to spare, for a hero who allows another combo.</summary>
    public DeckSection Combos { get; } = new("COMBO CARDS", UIDeckSlot.Style.Combo, "ComboCard", UserDeck.REQUIRED_COMBO_CARDS + 1);

    public DeckSection Actions { get; } = new("ACTION CARDS", UIDeckSlot.Style.Action, "ActionCard", UserDeck.REQUIRED_ACTION_CARDS);

    public IEnumerable<UIDeckSlot> AllSlots => [heroCard, .. Combos.Slots, .. Actions.Slots];

    public SceneObject Build(RectPlacement rect)
    {
        var nameField = Kit.Field("Deck name", FromTopLeft(12, 12, 278, 44), deckNameInput, 24);
        deckNameInput.Label.Font = World.Current.Get<Lettering>().Names;
        nameField.Find("Window")!.Rect.OffsetMax = new Vector2(-36, -4);
        nameField.Add(Kit.Icon("edit", At(1, 0.5f, 24, 24, x: -10)));
        var statsGlow = Kit.Glow(Around(317, 34, 110), Color.White).Hidden();
        var statsButton = Kit.Pressable(
            "Statistics",
            Around(317, 34, 48),
            deckStatsButton,
            Kit.Plate("button-round", Fill(), Kit.Title("i", size: 30))
        );
        statsButton.WithTooltip("Deck statistics").Add(new ToggleLook { Toggle = deckStatsButton, ShownWhenOn = statsGlow });

        deckSlotHeroBackground = Shape(FromTopLeft(13, 62, 326, 84), new Color(0, 0, 0, 0.4f), 6)
            .With(
                Outline(Fill(), ((Color)Palette.Hairline) with { A = 0.4f }, 6, 1),
                Kit.Icon("type-hero", At(0, 0.5f, 48, 48, x: 56)),
                Kit.Text("Drag a hero here", Fill(118, 0, 10, 0), 20, Palette.Quiet, TextAlignment.MiddleLeft)
            );
        var hero = heroCard.Build("HeroCard").Hidden();
        hero.Rect.SizeDelta = deckSlotHeroBackground.Rect.SizeDelta;
        var heroCardContainer = new SceneObject("Hero") { Rect = FromTopLeft(13, 62, 326, 84) }.With(hero);

        deckSlotContainer = DeckSection.Column("Cards", spacing: 0, [.. Combos.Parts, .. Actions.Parts]);
        scrollView = new ScrollView { Content = deckSlotContainer };
        emptyDeckText = Kit.EmptyState(
            Fill(20, 220, 20, 60),
            "decks",
            "Your deck is empty",
            "Drag cards in from the left.\nDrag them out again to remove them."
        );

        var panel = Kit.Plate(
            "panel",
            Fill(),
            nameField,
            statsGlow,
            statsButton,
            deckSlotHeroBackground,
            heroCardContainer,
            Kit.Scroll("List", Fill(14, 150, 6, 12), scrollView),
            emptyDeckText
        );
        return new SceneObject("Deck") { Rect = rect, Components = [this, deckDropReceiver] }.With(dropGlow.Object.Hidden(), panel);
    }

    /// <summary>Starts to decode the art of a deck's rows, so that it is there when <see cref="Show"/> needs it.</summary>
    public static void Preload(UserDeck deck)
    {
        foreach (var card in deck.Deck)
            CardSprites.Instance.Request(card.id, CardArtShape.Strip);
    }

    public void Show(UserDeck deck, CardLibrary library)
    {
        emptyDeckText.IsActive = deck.NumCards == 0;
        if (!deckNameInput.IsFocused)
            deckNameInput.Text = deck.FrontFacingName;

        heroCard.SetCardAsset(deck.Hero);
        heroCard.Count = deck.HasHero ? 1 : 0;
        heroCard.Object.IsActive = deck.HasHero;
        deckSlotHeroBackground.IsActive = !deck.HasHero;

        var sorted = deck.Deck.OrderBy(static card => card.frontFacingName, StringComparer.OrdinalIgnoreCase).ToList();
        var actions = sorted.Where(static card => card.IsAction).GroupBy(static card => card.id);
        Actions.Show([.. actions.Select(static copies => (copies.First(), copies.Count()))], deck.NumAllowedActionCards);
        Combos.Show([.. sorted.Where(static card => card.IsCombo).Select(static card => (card, 1))], deck.NumAllowedComboCards);

        foreach (var slot in AllSlots.Where(static slot => slot.Object.IsActive))
            slot.IsOwned = library.GetNumCopies(slot.CardAsset!.id) >= deck.GetNumCopies(slot.CardAsset.id);
    }

    /// <summary>Flashes a card's row, and scrolls it as near to a point as the list allows.</summary>
    /// <param name="dropPos">In world units.</param>
    public void JumpTo(CardAsset card, Vector3 dropPos)
    {
        if (AllSlots.FirstOrDefault(slot => slot.IsLive && slot.CardAsset == card) is not { } target)
            return;
        target.AddToDeckAnimation();
        if (target == heroCard)
            return;

        deckSlotContainer.ArrangeNow();
        var window = scrollView.Window;
        var halfRow = target.Rect.Height / 2;
        var dropY = Math.Min(Math.Max(window.PointToLocal(dropPos).Y, window.Local.YMin + halfRow), window.Local.YMax - halfRow);
        var rowY = window.PointToLocal(target.Rect.Center).Y;
        ScrollTo(scrollView, deckSlotContainer.Rect.AnchoredPosition.Y - rowY + dropY);
    }

    public void ScrollToTop() => ScrollTo(scrollView, 0);

    /// <summary>
    /// Lights the edge up while a card is held over the deck: green if it would be taken, red if not, and not at all for null.
    /// </summary>
    public void ShowDropHint(bool? isAccepted)
    {
        dropGlow.Object.IsActive = isAccepted.HasValue;
        dropGlow.Color = isAccepted == true ? Green : Palette.Warning;
    }
}
