// Discard piles, decks and the anchors that flights aim at.
public sealed partial class UIManager
{
    /// <summary>Only the seats below this one show how many cards their deck holds.</summary>
    private const int SeatsWithCounts = 2;

    /// <summary>Makes the list the seat's pile, its top card first.</summary>
    /// <param name="blankcards">Face-down cards that are appended to the list, if it holds any card.</param>
    public static void SetDiscardPile(int playerID, List<UICardData?>? discardcards, int blankcards)
    {
        if (RowOf(playerID) is not { } row)
            return;

        row.Pile = discardcards ?? [];
        if (row.Pile.Count > 0)
            row.Pile.AddRange(new UICardData?[Math.Max(blankcards, 0)]);
        SetDiscardPileTopCard(playerID);
    }

    /// <summary>Makes the pile this one card.</summary>
    public static void SetDiscardPile(int playerID, int runtimeID, int assetID) =>
        SetDiscardPile(playerID, [new UICardData(runtimeID, assetID)], blankcards: 0);

    /// <summary>Puts a card on or under the pile. One that the pile shows already is only moved.</summary>
    public static void AddToDiscardPile(int playerID, UICardData card, bool onTop)
    {
        if (RowOf(playerID) is not { } row)
            return;

        row.Pile.RemoveAll(entry => entry?.m_runtimeCardID == card.m_runtimeCardID);
        row.Pile.Insert(onTop ? 0 : row.Pile.Count, card);
        SetDiscardPileTopCard(playerID);
    }

    /// <summary>Takes a card out of the pile. If the pile does not show it, it was one of the face-down cards.</summary>
    public static void RemoveFromDiscardPile(int playerID, int runtimeID)
    {
        if (RowOf(playerID) is not { } row)
            return;

        if (row.Pile.RemoveAll(entry => entry?.m_runtimeCardID == runtimeID) == 0)
            row.Pile.Remove(null);
        SetDiscardPileTopCard(playerID);
    }

    public static void ClearDiscardPile(int playerID) => SetDiscardPile(playerID, null, blankcards: 0);

    /// <summary>The live list, its top card first. A null entry lies face down.</summary>
    public static List<UICardData?>? GetDiscardPile(int playerID) => RowOf(playerID)?.Pile;

    public static int GetNumCardsInDiscard(int playerID) => GetDiscardPile(playerID)?.Count ?? 0;

    /// <summary>Lists the pile, unless a card is being played.</summary>
    public static void OnDiscardPileClicked(int playerID)
    {
        if (!IsCardInPlayDialogOpen())
            ShowCardStoreDialog(playerID, GetDiscardPile(playerID), "Discard pile");
    }

    public static void SetNumCardsInDeck(int playerID, int numcards)
    {
        if (playerID >= SeatsWithCounts || RowOf(playerID) is not { } row)
            return;

        row.CardsInDeck = numcards;
        row.Deck.SetCount(numcards);
    }

    public static int GetNumCardsInDeck(int playerID) => RowOf(playerID)?.CardsInDeck ?? 0;

    public static void SetDeckAlpha(int playerID, float alpha) => RowOf(playerID)?.Deck.Alpha = alpha;

    /// <summary>A shuffle has no animation of its own, so the callback comes at once.</summary>
    public static void PlayShuffleDeckAnim(int playerID, int numcardsindeck, Action? callback)
    {
        if (Instance is not null)
            callback?.Invoke();
    }

    public static RectPlacement? GetLocationAnchor(UICardLocationData? location) =>
        location is null ? null : GetLocationAnchor(location.m_playerID, location.m_runtimeID, location.m_assetID, location.m_location);

    public static RectPlacement? GetLocationAnchor(int playerID, int runtimeID, int assetID, UICardLocation location) =>
        location switch
        {
            UICardLocation.Deck => GetDeckAnchor(playerID),
            UICardLocation.DiscardPile => GetDiscardPileAnchor(playerID),
            UICardLocation.Hero => GetPlayerAnchor(playerID),
            UICardLocation.Hand => GetCardInHandAnchor(playerID, runtimeID, assetID),
            UICardLocation.Bufflane => GetBuffLaneCardAnchor(playerID, runtimeID, assetID),
            _ => null,
        };

    public static RectPlacement? GetDeckAnchor(int playerID) => RowOf(playerID)?.Deck.Rect;

    public static RectPlacement? GetDiscardPileAnchor(int playerID) => RowOf(playerID)?.PileTop.Rect;

    public static RectPlacement? GetPlayerAnchor(int playerID) => RowOf(playerID)?.Hero.Rect;

    public static RectPlacement? GetGamePlayAnchor(int index) => Instance?.m_GameplayAnchors[index];

    public static RectPlacement? GetCardInPlayAnchor() => GetGamePlayAnchor(CardInPlayAnchor);

    public static RectPlacement? GetBigCardAnchor() => GetGamePlayAnchor(BigCardAnchor);

    /// <summary>Null without a board, and for a seat that the board does not have.</summary>
    private static SeatRow? RowOf(int seat) => seat is >= 0 and < MaxPlayers ? Instance?.rows[seat] : null;

    private static void SetDiscardPileTopCard(int seat)
    {
        var row = RowOf(seat)!;
        row.PileTop.Object.IsActive = row.Pile.Count > 0;
        if (row.Pile.Count == 0)
            return;

        var top = row.Pile[0] ?? new UICardData();
        var name = UIHelpers.GetCardName(top.m_assetID);
        UIHelpers.UILog($"Setting Discard Pile (Player {seat}) Top Card to: {name} - FrameCount {World.Current.Clock.Frame}");
        row.PileTop.ShowCard(seat, top.m_runtimeCardID, top.m_assetID);
    }
}
