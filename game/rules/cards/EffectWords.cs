namespace CardData;

// The words that effects, triggers and conditions take as arguments. Content stores their numbers.

public enum TargetType
{
    None,
    Target,
    Enemy,
    Self,
    Recipient,
    Others,
    HeroesWithMostHealth,
    Attacker,
    DO_NOT_USE,
    AllOrAnyone,
    RestrictionRecipient,
    RecipientList,
}

public enum MoveFrom
{
    Hand,
    Discard,
    Deck,
    HandOrDeck,
    HandOrDiscard,
    DeckOrDiscard,
    LastDiscarded,
    Store,
    PlayedThisTurn,
}

public enum MoveTo
{
    Hand,
    Deck,
    Discard,
    Items,
    TopOfDeck,
    BottomOfDeck,
    BottomOfDiscard,
}

public enum DiscardFrom
{
    TopOfDeck,
    Hand,
    LastDrawnCard,
}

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

[Flags]
public enum AbilityTriggers
{
    None = 0,
    Hero = 1,
    Buffs = 2,
    Items = 4,
}

public enum BuffRotationType
{
    Forwards,
    Backwards,
    ChosenDirection,
    ToLastCorner,
}

/// <summary>The least expensive combos that a change of cost reaches.</summary>
public enum ComboCost
{
    TwoAndAbove,
    ThreeAndAbove,
    FourOnly,
}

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

public enum LeftRight
{
    Left,
    Right,
    BothSides,
}

public enum RemoveOrReturn
{
    None,
    Remove,
    Return,
}

public enum DamageOrHeal
{
    Damage,
    Heal,
}

public enum BuffSelectEffectFilter
{
    None,
    Restart,
    Cornered,
}

public enum CardValueType
{
    FromCorner,
    FixedValue,
}

public enum DamageConditionType
{
    Total,
    LargestSingle,
}

public enum DamageConditionPhase
{
    ThisTurn,
    SinceLastTurn,
}

public enum IsOrNot
{
    Is,
    IsNot,
}

/// <summary>The moment at which a container runs. One value, compared for equality: the numbers only look like bits.</summary>
public enum CardEffectContainerFlags
{
    None = 0,
    AtStartOfTurn = 1,
    WhenThisCardEntersPlay = 2,
    AtEndOfTurn = 4,
    WhenThisCardIsDrawn = 5,
    BeforeThisCardIsPlayed = 6,
    PreAutoRotate = 7,
}

[Flags]
public enum CardEffectFlags
{
    None = 0,
    CannotBeIncreased = 1,
    BypassReductions = 2,
    DoNotTriggerEffects = 4,
}

public enum ConditionCheck
{
    All,
    Any,
}

public enum CardLocation
{
    Unknown,
    Deck,
    Discard,
    Hero,
    Hand,
    BuffLane,
}

public enum PlayableStatus
{
    CannotPlay,
    CanPlay,
    Optimal,
}

/// <summary>What an AI gives up when its deck is empty.</summary>
public enum EmptyDeckChoice
{
    Hand,
    Items,
    Buffs,
}

public enum CustomDialogButton
{
    None,
    OK,
    CANCEL,
    YES,
    NO,
    DrawTwoCards,
    KeepComboPayment,
    ShuffleDeck,
    ReplaceCards,
    Reveal,
    Hand,
    Deck,
    Discard,
    Forwards,
    Backwards,
    PlayCard,
    DrawThisCard,
    DrawFromTop,
    Buff,
    Item,
}
