namespace CardData;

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
