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

public enum CardType
{
    Action,
    Combo,
    Any,
}

public enum CardFamily
{
    None,
    Beast,
    Burrowkin,
    Elemental,
    Insectoid,
    Tinkerling,
    Location,
    Machine,
    Robot,
    Gloamling,
    Undead,
}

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

/// <summary>Hints by which the AI judges a card.</summary>
[Flags]
public enum AIFlags
{
    None = 0,
    UnrestrictedPlay = 1 << 0,
    GiveUnrestrictedPlay = 1 << 1,
    DamageIncrease = 1 << 2,
    HealingIncrease = 1 << 3,
    TempDamageReduction = 1 << 4,
    Immunity = 1 << 5,
    Removal = 1 << 6,
    RequiresComboInHand = 1 << 7,
    TempDOT = 1 << 8,
    BypassDamageReduction = 1 << 9,
    AdjustHeroAbilityValue = 1 << 10,
    MinSelfValue3 = 1 << 11,
    MinSelfValue4 = 1 << 12,
    Remove4OrLess = 1 << 13,
    TempDOTHigh = 1 << 14,
    Return = 1 << 15,
    AsEntersPlay = 1 << 16,
    GetLastDiscardedCombo = 1 << 17,
    IgnoreForTriggerEffect = 1 << 18,
    Draw = 1 << 19,
    DrawItem = 1 << 20,
    ZeroScoreForRemoval = 1 << 21,
    DisableActionRotation = 1 << 22,
    OnlyPlayAgainstBuffs = 1 << 23,
    ReduceWeightForSecond = 1 << 24,
    ValueSelfRemoval = 1 << 25,
    HealAny = 1 << 26,
}

public enum AIRotationDirection
{
    Backward,
    BackwardToFirst,
    Forward,
    ForwardAbility,
    ForwardNotBack,
    Either,
}
