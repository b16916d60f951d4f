namespace CardData;

/// <summary>What a card is allowed or known to do, apart from its effects.</summary>
[Flags]
public enum CardTags
{
    None = 0,
    OnlyPlayableIfBuffsRemoved = 1 << 0,
    OnlyPlayableOnHeroWhoHasTakenDamageThisTurn = 1 << 1,
    IsActiveWhenOnDiscardPile = 1 << 2,
    IncreasesCornerValues = 1 << 3,
    StartWithExtraCardInHand = 1 << 4,
    MimicksCards = 1 << 5,
    CountsAsAnyElementForCombo = 1 << 6,
    Burn = 1 << 7,
    Unique = 1 << 8,
    AllowsAdditionalCombo = 1 << 9,
    OnlyPlayableIfComboBuffInPlay = 1 << 10,
    CannotBeUsedIfDeckIsEmpty = 1 << 11,
    ClunkyCornersAutoRotate = 1 << 12,
    CannotBeUsedOnFirstTurn = 1 << 13,
    CardHasAnAbility = 1 << 14,
    CardHasOptimalCondition = 1 << 15,
    Corvane = 1 << 16,
    AbyssHoarder = 1 << 17,
    ShadeWhirler = 1 << 18,
    BarrowArchaeologist = 1 << 19,
    CornersCannotBeIncreased = 1 << 20,
    FlyingFortress = 1 << 21,
    ReducesComboAllowance = 1 << 22,
}
