// What cards can do, when they do it, and what must hold. Content stores the numbers: new members go to the end.

public enum EffectType
{
    ChooseTarget, Damage, Heal, ReduceDamageReceived, IncreaseDamageDone, RotateBuffs, DrawCards, RemoveBuffs, AdditionalAction, Discard,
    MoveCards, Dormancy, Bespoke, CapIncomingDamage, BypassDamageReduction, IncreaseItemAllowance, None, IncreaseHealingDone,
    IncreaseHealingReceived, ReduceComboCost, CancelTrigger, ExpireThisBuff, StoreCards, BuffHero, ReduceHealingDone, ReduceHealingReceived,
    BuffsDontRotate, MoveBuffsIntoPlay, RestartBuffs, ReturnBuffs, TriggerEffect, IncreaseCornerValues, RestrictHero, RotateClunkyBuff,
    BuffsCannotBeRemoved, BuffsCannotBeReturned, SetHealth, MoveItemsToDeck, ShowLastDrawnCard, MoveTriggeringCardToHand,
    RemoveOwnBuffsToDamageOrHeal, SetNextOnly, RemoveItems, TopOfDiscardCountsAsAnyElement, MoveBuffsInPlayTo, IncreaseDamageReceived,
    ReduceDamageDone, IncreaseComboCost, TriggerAbilities, CancelDamage, CancelFurtherProcessing, OverrideClunkyCornerAutoRotate,
}

/// <summary>Effects that one card needs and no general one covers.</summary>
public enum BespokeEffectType
{
    CantRemoveOrReturnMechActionBuffs, DiscardCardToDamage, MoveLastDiscardedCombosToHand, ClockworkConstruct, RemoveOwnBuffsToDamageFIXED,
    None, DrawUntilAsManyAsEnemy, DamageBasedOnCardsFrom, DiscardTopCardFromAttackers, MoveCardFromHandToDeckToDamage,
    DamageOrHealBasedOnBuffs, DrawBasedOnBuffsInPlay, HealBasedOnStoredCards, NightLurker, Firesparker, ReduceHandSize, FlyingDebris,
    TyraxEngineer, ZeppelinScout, DamageForEachBuffExpiredThisTurn, HealBasedOnBuffRotationValue, SwapBuffPositions, MimickingMagmites,
    ChronoAngler, HighCuratorArawn, SunhunterTuktu, GravityWell, MoonlightBurrower, QuantumLoop,
}

public enum TriggerType
{
    None, AttackReceived, DamageReceived, UsedAbility, ThisBuffExpired, PlayedCard, Attacked, Defended, OnDamageReduced, OnCardDiscarded,
    OnCardDiscardedFromEffect, AnyBuffExpired, HealingReceived, ThisBuffRemoved, ThisBuffReturned, ThisBuffAboutToBeRemoved,
    ThisBuffAboutToBeReturned, AnyBuffRemoved, AnyBuffReturned, AnyBuffAboutToBeRemoved, AnyBuffAboutToBeReturned, AnyBuffLeavesPlay,
    ThisBuffLeavesPlay, OnKillingBlowAboutToBeReceived, OnCardDrawn, OnDamageCapped, OnCardResolved, OnDamageDealt, OnIncreaseHealingDone,
    AboutToTakeDamage, CardsDrawnThisTurn, OnEmptyDeck, HealingReceivedFromPlayedCard, BuffsRemoved, OnKillingBlowReceived, HeroRemovedBuff,
    PostPlayedCard,
}

public enum ConditionType
{
    Health, HandSize, BuffsInPlay, CardsPlayedThisTurn, LastDiscardedCard, IsMultiplayer, IsNotMultiplayer, TriggerActive, HealedThisTurn,
    AttackedByRecipientSinceLastTurn, Phase, LastDrawnCard, TriggerIsNotFirstCardPlayedThisTurn, CardShown, CardsInHand, DeckSize,
    HasElementInCommon, CardsPlayedLastTurn, TakenDamage, HasAdjacentBuff, AccessToOrders, BuffExpiredThisTurn, StoredCards,
    BuffRemovedThisTurn, IsOnTopOfDiscardPile, AttacksGrantHeals, LastDiscarded, DiscardIsEmpty, AccessToElement, AttackedSinceLastTurn,
}

public enum ConditionComparitor
{
    IsLessThan, IsGreaterThan, IsEqual,
}
