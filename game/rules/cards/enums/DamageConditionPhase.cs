namespace CardData;

public enum DamageConditionPhase
{
    ThisTurn,
    SinceLastTurn,
}
