namespace CardData;

public enum CardCategory
{
    Attack,
    Defend,
    Buff,
    Item,
    Any,
    Choice,
    AttackOrDefend,
    None,
}
