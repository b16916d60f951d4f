namespace CardData;

public enum AbilityType
{
    Attack,
    Defend,
    Ability,
    Custom1,
    Custom2,
    Custom3,
    Custom4,
    None,
    All,
}
