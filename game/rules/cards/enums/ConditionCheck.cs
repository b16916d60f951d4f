namespace CardData;

public enum ConditionCheck
{
    All,
    Any,
}
