/// <summary>Where screens show a card. The numbers are those of <see cref="CardLocation"/>.</summary>
public enum UICardLocation
{
    Unknown,
    Deck,
    DiscardPile,
    Hero,
    Hand,
    Bufflane,
}
