namespace CardData;

public enum CardLocation
{
    Unknown,
    Deck,
    Discard,
    Hero,
    Hand,
    BuffLane,
}
