namespace CardData;

public enum IsOrNot
{
    Is,
    IsNot,
}
