namespace CardData;

public enum DamageConditionType
{
    Total,
    LargestSingle,
}
