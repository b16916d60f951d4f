namespace CardData;

public enum DiscardFrom
{
    TopOfDeck,
    Hand,
    LastDrawnCard,
}
