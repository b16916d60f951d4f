namespace CardData;

public enum LeftRight
{
    Left,
    Right,
    BothSides,
}
