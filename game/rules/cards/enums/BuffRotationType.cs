namespace CardData;

public enum BuffRotationType
{
    Forwards,
    Backwards,
    ChosenDirection,
    ToLastCorner,
}
