// The hands. Seat 0 has the fan of faces and seat 1 the fan of backs; further seats show no hand.
public sealed partial class UIManager
{
    public static void AddCardToHand(int playerID, int runtimeID, int assetID)
    {
        if (playerID == 0)
            Instance?.m_HandScroller.AddCard(playerID, runtimeID, assetID);
        else
            AddCardToHand(playerID);
    }

    /// <summary>Adds a card back to the fan of seat 1.</summary>
    public static void AddCardToHand(int playerID) => BacksOf(playerID)?.AddNewCard();

    public static void RemoveCardFromHand(int playerID, int runtimeID, int assetID)
    {
        FacesOf(playerID)?.RemoveCard(runtimeID);
        BacksOf(playerID)?.RemoveCard();
    }

    public static void ClearHand(int playerID) => FacesOf(playerID)?.ClearHand();

    public static void SetHand(int playerID, int numcards) => BacksOf(playerID)?.SetNumCards(numcards);

    public static void SetHand(int playerID, IReadOnlyList<UICardData> cards)
    {
        if (FacesOf(playerID) is not { } hand)
            return;

        if (!hand.IsHandEmpty())
        {
            logger.LogWarning(
                "Warning: Calling SetHand() while cards still remain in the hand will cause major performance spikes as it causes "
                    + "significant amounts of UI layouting / rebuilding.\nPlease Use UIManager.AddCardToHand() or UIManager.RemoveCardFromHand()"
            );
            logger.LogWarning("This will also break card dealing / hand auto scrolling etc.");
        }

        hand.ClearHand();
        foreach (var card in cards)
            hand.AddCard(playerID, card.m_runtimeCardID, card.m_assetID);
    }

    public static void SwapCardsInPlayersHand(int playerID, int runtimeID1, int runtimeID2) =>
        FacesOf(playerID)?.SwapCards(runtimeID1, runtimeID2);

    /// <summary>The cards of seat 0, from the left.</summary>
    public static List<UICardInfo>? GetCardsInHand() => FacesOf(0)?.GetCardsInHand();

    public static int GetNumCardsInHand(int playerID) => FacesOf(playerID)?.GetNumCardsInHand() ?? BacksOf(playerID)?.GetNumCards() ?? 0;

    public static UICardInfo? GetCardInHand(int playerID, int runtimeID, int assetID) => FacesOf(playerID)?.FindCard(runtimeID);

    public static void ScrollHandToLastCard() => FacesOf(0)?.ScrollToRight();

    /// <summary>Makes the hand of seat 0 invisible, or visible again. It keeps its cards and its scroll position.</summary>
    public static void ShowHand(bool isShown) => Instance?.handGroup.Alpha = isShown ? 1 : 0;

    /// <summary>Takes the pointer away from the hand, or gives it back.</summary>
    public static void ShowPlayerHandBlocker(bool bFlag) => Instance?.handBlocker.IsActive = bFlag;

    public static void HighlightHandCard(int playerID, int runtimeID, int assetID, bool bHighlight) =>
        GetCardInHand(playerID, runtimeID, assetID)?.HighlightCard(bHighlight);

    /// <summary>Gives the card at a position of the hand the fire outline, or takes it away.</summary>
    public static void HighlightHandCard(int index, bool bHighlight)
    {
        var card = GetCardsInHand()?[index];
        card?.HighlightCardType(OutlineType.Fire);
        card?.HighlightCard(bHighlight);
    }

    public static void SetHandCardHighlightType(int playerID, int runtimeID, int assetID, OutlineType type) =>
        GetCardInHand(playerID, runtimeID, assetID)?.HighlightCardType(type);

    public static bool IsHandCardHighlighted(int playerID, int runtimeID, int assetID) =>
        GetCardInHand(playerID, runtimeID, assetID)?.IsCardHighlighted() ?? false;

    public static void ClearHandHighlights() => FacesOf(0)?.ClearAllHighlights();

    public static RectPlacement? GetCardHandAnchorByIndex(int index) => GetCardsInHand()?.ElementAtOrDefault(index)?.m_card?.Rect;

    /// <summary>Seat 0: that card's face, or else the last card's. Seat 1 of two players: the last back. Otherwise null.</summary>
    public static RectPlacement? GetCardInHandAnchor(int playerID, int runtimeID, int assetID)
    {
        if (FacesOf(playerID) is { } hand)
            return (hand.FindCard(runtimeID) ?? hand.GetLastCardInHand())?.m_card?.Rect;
        return Instance?.m_numplayers == MinPlayers ? BacksOf(playerID)?.GetLastCardAnchor() : null;
    }

    private static CustomScroller? FacesOf(int seat) => seat == 0 ? Instance?.m_HandScroller : null;

    private static DummyFan? BacksOf(int seat) => seat == 1 ? Instance?.m_HandScrollerP2 : null;
}
