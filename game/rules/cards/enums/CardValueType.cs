namespace CardData;

public enum CardValueType
{
    FromCorner,
    FixedValue,
}
