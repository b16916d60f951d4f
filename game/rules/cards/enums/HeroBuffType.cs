namespace CardData;

public enum HeroBuffType
{
    ExtraAbilityThisTurn,
    Increase4thCornerDamageBy1,
    AnyNumberOfAbilitiesThisTurn,
    SelfDamageHealsInstead,
    AttacksGrantHeals,
    ReduceDamageBy2,
    CanUse1UnalignedCardForStormCombos,
}
