namespace CardData;

public enum MoveTo
{
    Hand,
    Deck,
    Discard,
    Items,
    TopOfDeck,
    BottomOfDeck,
    BottomOfDiscard,
}
