namespace CardData;

public enum RestrictionType
{
    OnlyOneAttackPerTurn,
    CannotAttack,
    CannotBuff,
    CannotDefend,
    CannotDrawCards,
    CannotPlayCards,
    CannotPlayCombos,
    CannotHeal,
    CannotBeAttacked,
    OnlyOneActionPerTurn,
    CannotPlay3Or4CostCombos,
    CannotUseAbilities,
    DoNotDrawCardAfterPlayingCombo,
    CannotWieldItems,
}
