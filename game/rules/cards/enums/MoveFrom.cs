namespace CardData;

public enum MoveFrom
{
    Hand,
    Discard,
    Deck,
    HandOrDeck,
    HandOrDiscard,
    DeckOrDiscard,
    LastDiscarded,
    Store,
    PlayedThisTurn,
}
