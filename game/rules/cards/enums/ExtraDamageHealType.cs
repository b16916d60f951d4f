namespace CardData;

public enum ExtraDamageHealType
{
    None,
    StoredCards,
    CardsPlayedThisTurn,
    ReflectDamage,
    ElementBuffsInPlay,
    AllCurrentRotationValues,
    PlayedComboCost,
    ItemsInPlayX2,
}
