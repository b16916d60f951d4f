namespace CardData;

public enum CardType
{
    Action,
    Combo,
    Any,
}
