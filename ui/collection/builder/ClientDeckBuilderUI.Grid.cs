using System.Numerics;
using static Engine.UI.Rects;
using static ScreenParts;

/// <content>The grid of cards. Its slots are made on demand, and then only hidden and reused.</content>
public sealed partial class ClientDeckBuilderUI
{
    private const int GridColumns = 4;
    private const float GridWidth = 740;
    private const float CellAspect = 296f / 205;

    private readonly List<UICardLibrarySlot> uiCards = [];

    private SceneObject cardListContainer = null!;
    private ScrollView cardListScrollRect = null!;
    private SceneObject noCardsHint = null!;
    private Routine? gridRoutine;

    /// <summary>The slots that show a card, in the order of the grid.</summary>
    public IEnumerable<UICardLibrarySlot> ShownSlots => uiCards.Where(static slot => slot.Object.IsActive && slot.CardAsset is not null);

    private SceneObject BuildGrid()
    {
        var grid = new GridGroup
        {
            CellSize = GridWidth / GridColumns * new Vector2(1, CellAspect),
            Columns = GridColumns,
            Padding = new Edges(4, 2, 4, 28),
        };
        cardListContainer = new SceneObject("Cards") { Rect = Top(0), Components = [grid, new SizeFitter { Height = Fit.Preferred }] };
        cardListScrollRect = new ScrollView { Content = cardListContainer };
        noCardsHint = Kit.EmptyState(Center(520, 200, y: 40), "search", "No cards match", "Try another order, or fewer filters.").Hidden();

        // The view reaches below the window, so that its faded edge does not dim the counts of the second row.
        var scroll = Kit.Scroll("Grid", Fill(6, 98, 8, 0), cardListScrollRect);
        var bar = scroll.Find("Scrollbar")!.Rect;
        bar.OffsetMin = bar.OffsetMin with { Y = 32 };
        return scroll.With(noCardsHint);
    }

    private IEnumerator<Wait?> UpdateCardsUI(bool flushCardCache)
    {
        if (flushCardCache)
        {
            foreach (var slot in uiCards)
                slot.SetCardAsset(null);
            UICardManager.Instance?.FlushTextures();
            ScrollTo(cardListScrollRect, 0);
        }

        var cards = Filter.Apply(CardsAsset.Instance.AllCards);
        noCardsHint.IsActive = cards.Count == 0;
        foreach (var unused in uiCards.Skip(cards.Count))
            unused.Object.IsActive = false;

        // If each slot asked in its own frame, every frame would wait for that card's art to be decoded.
        if (flushCardCache)
            cards.ForEach(static card => UICardManager.RequestCardTextureSD(card.id));

        foreach (var (index, card) in cards.Index())
        {
            if (index == uiCards.Count)
                uiCards.Add(CreateSlot());
            var slot = uiCards[index];
            slot.Object.Name = card.frontFacingName;
            slot.Object.IsActive = true;
            slot.SetCardAsset(card);
            RefreshCard(slot);
            if (flushCardCache)
                yield return null;
        }
    }

    private UICardLibrarySlot CreateSlot()
    {
        var slot = new UICardLibrarySlot(newItemTracker);
        cardListContainer.Add(slot.Build());
        SetupCardDragHandling(slot.Object.Get<UICardLibraryDrag>()!, () => slot.IsAvailable && IsBuilding);
        return slot;
    }

    private void RefreshCard(CardAsset cardAsset)
    {
        foreach (var slot in uiCards.Where(slot => slot.CardAsset == cardAsset))
            RefreshCard(slot);
    }

    private void RefreshCard(UICardLibrarySlot cardSlot)
    {
        if (!cardLibrary.IsAvailable)
            return;
        var cardId = cardSlot.CardAsset!.id;
        cardSlot.buildDeckOptions = deckUnderConstruction is null ? BuildDeckUIOptions.ShowStats : BuildDeckUIOptions.AllowBuilding;
        cardSlot.OwnedCopies = cardLibrary.Value.GetNumCopies(cardId);
        cardSlot.UpdateCraftingBalance(CraftingBalance);
        cardSlot.DeckCopies = (uint)(deckUnderConstruction?.GetNumCopies(cardId) ?? 0);
    }
}
