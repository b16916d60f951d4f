using static ArgumentKind;
using Args = Argument[];

/// <summary>
/// The arguments of every effect, trigger and condition: name, slot and encoding, with the main argument first. These tables are
/// used to decode them in matches, to read and validate the card files, and to list the vocabulary for authors.
/// </summary>
internal static class Layouts
{
    private static readonly Dictionary<EffectType, Args> Effects = new()
    {
        [EffectType.ChooseTarget] = [Yes(0, EffectField.ExcludeSelf)],
        [EffectType.Damage] =
        [
            Number(1, EffectField.Damage, 0, extra: 4),
            Word(0, EffectField.Target, TargetType.Recipient),
            Word(5, EffectField.ExtraDamageHealType, ExtraDamageHealType.None),
            Word(3, EffectField.ExtraDamageHealElement, Element.None),
            Number(6, EffectField.MaxAmount, 0),
        ],
        [EffectType.Heal] =
        [
            Number(1, EffectField.HealAmount, 0, extra: 4),
            Word(0, EffectField.Target, TargetType.Self),
            Yes(5, EffectField.EvenWhenDead),
            Word(6, EffectField.ExtraDamageHealType, ExtraDamageHealType.None),
            Word(3, EffectField.ExtraDamageHealElement, Element.None),
        ],
        [EffectType.ReduceDamageReceived] =
        [
            Number(4, EffectField.Value, extra: 7),
            Category(1),
            CardTypes(2),
            Yes(3, EffectField.FirstInTurn),
            Word(6, EffectField.Target, TargetType.None),
        ],
        [EffectType.IncreaseDamageDone] =
        [
            Number(5, EffectField.Value, 0),
            Category(1),
            CardTypes(2),
            Elements(3),
            Yes(4, EffectField.IncludeSelfDamage),
            Word(7, EffectField.ExtraDamageHealType, ExtraDamageHealType.None),
            Yes(8, EffectField.NextOnly),
            Word(9, EffectField.ExtraDamageHealElement, Element.None),
            Yes(10, EffectField.AdjacentBuff),
            Word(11, EffectField.LeftRight, LeftRight.BothSides),
            Yes(12, EffectField.ExcludeHero),
        ],
        [EffectType.IncreaseDamageReceived] =
        [
            Number(5, EffectField.Value),
            Category(1),
            CardTypes(2),
            Elements(3),
            Yes(4, EffectField.IncludeSelfDamage),
            Yes(7, EffectField.ExcludeHero),
        ],
        [EffectType.ReduceDamageDone] = [Number(3, EffectField.Value), Category(1), CardTypes(2)],
        [EffectType.CapIncomingDamage] = [Number(0, EffectField.MaxAmount), Category(3), CardTypes(4)],
        [EffectType.BypassDamageReduction] = [Number(0, EffectField.Value)],
        [EffectType.IncreaseHealingReceived] = [Number(0, EffectField.Value)],
        [EffectType.IncreaseHealingDone] = [Number(2, EffectField.Value), CardTypes(0), Elements(1), Yes(4, EffectField.ExcludeHero)],
        [EffectType.ReduceHealingDone] = [Number(1, EffectField.Value), Word<TargetType>(0, EffectField.Target)],
        [EffectType.ReduceHealingReceived] = [Number(1, EffectField.Value), Word<TargetType>(0, EffectField.Target)],
        [EffectType.SetHealth] =
        [
            Number(3, EffectField.Value, 0),
            Word<TargetType>(0, EffectField.Target),
            Yes(1, EffectField.ToStartingHealth),
        ],
        [EffectType.RotateBuffs] =
        [
            Number(4, EffectField.NumBuffs, 1),
            Word<BuffRotationType>(3, EffectField.BuffRotationType),
            Word(0, EffectField.Target, TargetType.Self),
            CardTypes(1),
            Elements(2),
            Yes(7, EffectField.BuffAmountOptional),
            Number(8, EffectField.NumSteps, 1),
            Yes(11, EffectField.StepAmountOptional),
            Yes(12, EffectField.ThisBuff),
        ],
        [EffectType.DrawCards] =
        [
            Number(1, EffectField.Value, 1),
            Word(0, EffectField.Target, TargetType.Self),
            Yes(4, EffectField.FaceUp),
        ],
        [EffectType.RemoveBuffs] =
        [
            Number(2, EffectField.NumBuffs, 1),
            Word(0, EffectField.Target, TargetType.Recipient),
            CardTypes(1),
            Yes(5, EffectField.BuffRemovalOptional),
            Yes(6, EffectField.AdjacentBuff),
            Word(7, EffectField.LeftRight, LeftRight.Left),
            Yes(8, EffectField.BuffAmountOptional),
        ],
        [EffectType.ReturnBuffs] =
        [
            Number(3, EffectField.NumBuffs, 1),
            Word(0, EffectField.Target, TargetType.Recipient),
            CardTypes(1),
            Elements(2),
            Yes(5, EffectField.BuffAmountOptional),
            Yes(6, EffectField.IncludeThisBuff),
            Yes(7, EffectField.BuffRemovalOptional),
        ],
        [EffectType.MoveBuffsIntoPlay] =
        [
            Number(0, EffectField.NumBuffs, 1),
            Word<MoveFrom>(7, EffectField.MoveFrom),
            CardTypes(5),
            Elements(6),
            Yes(2, EffectField.OnlyValidBuffs),
            Yes(3, EffectField.BuffRemovalOptional),
            Yes(4, EffectField.BuffAmountOptional),
            Yes(8, EffectField.DifferentBuffs),
            Word(9, EffectField.BuffTarget, TargetType.None),
        ],
        [EffectType.RestartBuffs] =
        [
            Number(1, EffectField.NumBuffs, 1),
            Yes(0, EffectField.ThisBuff),
            Yes(3, EffectField.BuffAmountOptional),
            CardTypes(4),
        ],
        [EffectType.MoveBuffsInPlayTo] =
        [
            Number(4, EffectField.NumBuffs, 1),
            Word<MoveTo>(3, EffectField.MoveTo),
            Word(0, EffectField.Target, TargetType.Recipient),
            CardTypes(1),
            Elements(2),
            Yes(6, EffectField.IncludeThisBuff),
        ],
        [EffectType.BuffsDontRotate] =
        [
            Word(0, EffectField.Target, TargetType.Self),
            Yes(1, EffectField.RightMostOnly),
            CardTypes(2),
            Yes(3, EffectField.ThisBuff),
        ],
        [EffectType.BuffsCannotBeRemoved] = Protection(),
        [EffectType.BuffsCannotBeReturned] = Protection(),
        [EffectType.Dormancy] =
        [
            Word(0, EffectField.Target, TargetType.None),
            Yes(1, EffectField.ThisBuff),
            Yes(2, EffectField.ItemsOnly),
            Yes(3, EffectField.RightMostOnly),
        ],
        [EffectType.RemoveOwnBuffsToDamageOrHeal] =
        [
            Word<DamageOrHeal>(0, EffectField.DamageOrHeal),
            Elements(1),
            CardTypes(2),
            Number(3, EffectField.NumBuffs, 1),
            Yes(5, EffectField.BuffRemovalOptional),
            Yes(6, EffectField.BuffAmountOptional),
            Number(7, EffectField.Value, 0),
            Number(9, EffectField.IncreasePerCard, 0),
            Yes(11, EffectField.DamageHealPerCard),
        ],
        [EffectType.RemoveItems] =
        [
            Number(1, EffectField.NumBuffs, 1),
            Word(0, EffectField.Target, TargetType.Recipient),
            Yes(3, EffectField.IncludeSuperior),
        ],
        [EffectType.MoveItemsToDeck] =
        [
            Number(2, EffectField.NumBuffs, 1),
            Word(0, EffectField.Target, TargetType.None),
            Yes(1, EffectField.ThisBuff),
        ],
        [EffectType.AdditionalAction] = [Number(1, EffectField.Value, 1), Yes(4, EffectField.StatRestricted)],
        [EffectType.Discard] =
        [
            Number(2, EffectField.NumDiscards, 1),
            Word<DiscardFrom>(5, EffectField.DiscardFrom),
            Word(0, EffectField.Target, TargetType.Recipient),
            CardTypes(1),
            Elements(6),
        ],
        [EffectType.MoveCards] =
        [
            Number(4, EffectField.Value, 1),
            Word<MoveFrom>(7, EffectField.MoveFrom),
            Word<MoveTo>(8, EffectField.MoveTo),
            Word(0, EffectField.Target, TargetType.Self),
            Word(6, EffectField.Mover, TargetType.Self),
            Category(1),
            CardTypes(2),
            Elements(3),
            Yes(9, EffectField.BuffAmountOptional),
        ],
        [EffectType.StoreCards] =
        [
            Number(0, EffectField.MaxAmount),
            Yes(2, EffectField.ComboPayment),
            Category(3),
            CardTypes(4),
            Elements(5),
        ],
        [EffectType.IncreaseItemAllowance] = [Plainly<int>(0, EffectField.Value, 1)],
        [EffectType.ReduceComboCost] = ComboPrice(),
        [EffectType.IncreaseComboCost] = ComboPrice(),
        [EffectType.BuffHero] = [Word<HeroBuffType>(1, EffectField.HeroBuff), Word(0, EffectField.Target, TargetType.Self)],
        [EffectType.RestrictHero] = [Word<RestrictionType>(1, EffectField.Restriction), Word<TargetType>(0, EffectField.Target)],
        [EffectType.TriggerEffect] = [Yes(0, EffectField.AllBuffs)],
        [EffectType.IncreaseCornerValues] = [new("value", typeof(int), 0, BareAmount, 1) { Field = EffectField.Value }],
        [EffectType.TriggerAbilities] =
        [
            Word(0, EffectField.AbilityType, AbilityType.All),
            new("elements", typeof(Element), 2, ArgumentKind.Elements, (int)Element.Any) { Field = EffectField.ElementBits },
            Word(1, EffectField.AbilityTriggers, AbilityTriggers.Hero | AbilityTriggers.Buffs | AbilityTriggers.Items),
        ],
    };

    private static readonly Dictionary<BespokeEffectType, Args> BespokeEffects = new()
    {
        [BespokeEffectType.DiscardCardToDamage] =
        [
            Number(1, EffectField.Damage, 0),
            Number(4, EffectField.DamageIncrease, 0),
            Number(7, EffectField.NumDiscards, 1),
            CardTypes(10),
            new("element", typeof(Element), 11, ElementUnlessCombo, (int)Element.Any) { Field = EffectField.Element },
            Yes(12, EffectField.IncreaseByCost),
            Yes(13, EffectField.DiscardOptional),
        ],
        [BespokeEffectType.MoveLastDiscardedCombosToHand] = [Number(1, EffectField.Value, 1)],
        [BespokeEffectType.RemoveOwnBuffsToDamageFIXED] =
        [
            Number(1, EffectField.Damage, 0),
            Number(4, EffectField.DamageIncrease, 0),
            Number(7, EffectField.NumBuffs, 1),
            Yes(11, EffectField.BuffRemovalOptional),
        ],
        [BespokeEffectType.DamageBasedOnCardsFrom] =
        [
            Number(2, EffectField.Damage, 0),
            Plainly<int>(5, EffectField.IncreasePerCard, 1),
            Word<MoveFrom>(9, EffectField.MoveFrom),
            Word(1, EffectField.Owner, TargetType.Self),
            Category(7),
            CardTypes(8),
            Word(10, EffectField.Target, TargetType.Recipient),
        ],
        [BespokeEffectType.MoveCardFromHandToDeckToDamage] =
        [
            Number(1, EffectField.Damage, 0),
            CardTypes(4),
            Plainly<int>(5, EffectField.DamageIncrease, 0),
        ],
        [BespokeEffectType.DamageOrHealBasedOnBuffs] =
        [
            Word<DamageOrHeal>(1, EffectField.DamageOrHeal),
            Number(3, EffectField.Value, 0),
            Plainly<int>(5, EffectField.IncreasePerCard, 1),
            Plainly<int>(6, EffectField.MaxAmount, 99),
            Word(2, EffectField.BuffTarget, TargetType.Self),
            Word<TargetType>(7, EffectField.Target),
        ],
        [BespokeEffectType.DrawBasedOnBuffsInPlay] = [Number(1, EffectField.Value, 0), Elements(3), Yes(4, EffectField.DifferentBuffs)],
        [BespokeEffectType.HealBasedOnStoredCards] =
        [
            Number(1, EffectField.HealAmount, 0),
            Plainly<int>(3, EffectField.IncreasePerCard, 1),
        ],
        [BespokeEffectType.ReduceHandSize] = [Plainly<int>(2, EffectField.Value), Word<TargetType>(1, EffectField.Target)],
        [BespokeEffectType.DamageForEachBuffExpiredThisTurn] =
        [
            Number(2, EffectField.Damage),
            Elements(0),
            Word(1, EffectField.Target, TargetType.Recipient),
        ],
        [BespokeEffectType.HealBasedOnBuffRotationValue] =
        [
            Number(2, EffectField.HealAmount, 0),
            Word(0, EffectField.Target, TargetType.Self),
            Word(1, EffectField.BuffTarget, TargetType.Self),
        ],
        [BespokeEffectType.SwapBuffPositions] = [Word(0, EffectField.BuffTarget, TargetType.Self)],
    };

    private static readonly Dictionary<TriggerType, Args> Triggers = new()
    {
        [TriggerType.AttackReceived] = [Who(0, TargetType.Others), CardTypes(1)],
        [TriggerType.Attacked] = [Who(0, TargetType.Self)],
        [TriggerType.Defended] = [Who(0, TargetType.Self)],
        [TriggerType.DamageReceived] = DamageTaken(),
        [TriggerType.AboutToTakeDamage] = DamageTaken(),
        [TriggerType.UsedAbility] = [Who(0, TargetType.Self), Yes(1, "notItems")],
        [TriggerType.PlayedCard] = Played(),
        [TriggerType.PostPlayedCard] = Played(),
        [TriggerType.AnyBuffExpired] = [Word("owner", 0, TargetType.Self), Elements(1), CardTypes(2), Yes(3, "neighbour")],
        [TriggerType.HealingReceived] = HealthChanged(TargetType.Self),
        [TriggerType.HealingReceivedFromPlayedCard] = HealthChanged(TargetType.Self),
        [TriggerType.OnDamageDealt] = HealthChanged(TargetType.Others),
        [TriggerType.ThisBuffRemoved] = [Who(0, TargetType.AllOrAnyone)],
        [TriggerType.ThisBuffReturned] = [Who(0, TargetType.AllOrAnyone)],
        [TriggerType.ThisBuffAboutToBeRemoved] = [Who(0, TargetType.AllOrAnyone)],
        [TriggerType.ThisBuffAboutToBeReturned] = [Who(0, TargetType.AllOrAnyone)],
        [TriggerType.AnyBuffRemoved] = BuffsTaken(),
        [TriggerType.AnyBuffReturned] = BuffsTaken(),
        [TriggerType.AnyBuffAboutToBeRemoved] = BuffsTaken(),
        [TriggerType.AnyBuffAboutToBeReturned] = BuffsTaken(),
        [TriggerType.AnyBuffLeavesPlay] = [Elements(0)],
        [TriggerType.OnCardDrawn] =
        [
            Who(4, TargetType.Self),
            Category(0),
            CardTypes(1),
            Elements(2),
            Word("order", 3, Order.Any),
            Yes(5, "not"),
        ],
        [TriggerType.OnCardResolved] = [Elements(0), CardTypes(1), Category(2), Yes(3, "thisCard")],
        [TriggerType.CardsDrawnThisTurn] = [Compared(1), Who(0, TargetType.Self)],
        [TriggerType.BuffsRemoved] = [Plainly<int>("atLeast", 0, 1)],
        [TriggerType.HeroRemovedBuff] = [Word("owner", 0, TargetType.Others)],
    };

    private static readonly Dictionary<ConditionType, Args> Conditions = new()
    {
        [ConditionType.Health] = [Compared(1, orOwn: 2, reference: 3), Who(0, TargetType.Self)],
        [ConditionType.HandSize] = [Compared(1), Who(0, TargetType.Self)],
        [ConditionType.DeckSize] = [Compared(1), Who(0, TargetType.Self)],
        [ConditionType.BuffsInPlay] = [Compared(3, orOwn: 4, reference: 5), Who(2, TargetType.Self), CardTypes(0), Elements(1)],
        [ConditionType.CardsPlayedThisTurn] = CardsPlayed(),
        [ConditionType.CardsPlayedLastTurn] = CardsPlayed(),
        [ConditionType.LastDiscardedCard] = [.. LastCard(), Yes(6, "ofOtherOrder"), Yes(7, "notBurned")],
        [ConditionType.LastDrawnCard] = LastCard(),
        [ConditionType.HealedThisTurn] = [Compared(0)],
        [ConditionType.AttackedByRecipientSinceLastTurn] = [Holds(0)],
        [ConditionType.Phase] = [Word<Phase>("phase", 0)],
        [ConditionType.TriggerIsNotFirstCardPlayedThisTurn] = [Elements(1), CardTypes(2), Category(3)],
        [ConditionType.CardsInHand] = [Compared(3), Category(0), CardTypes(1), Elements(2)],
        [ConditionType.HasElementInCommon] = [Holds(1), Who(0, TargetType.Enemy)],
        [ConditionType.TakenDamage] =
        [
            Compared(2),
            Word("since", 0, DamageConditionPhase.ThisTurn),
            Word("counting", 1, DamageConditionType.Total),
        ],
        [ConditionType.HasAdjacentBuff] = [Word<LeftRight>("side", 0)],
        [ConditionType.AccessToOrders] = [Compared(0)],
        [ConditionType.BuffExpiredThisTurn] = [Elements(0)],
        [ConditionType.StoredCards] = [Compared(0)],
        [ConditionType.BuffRemovedThisTurn] = [Holds(0)],
        [ConditionType.IsOnTopOfDiscardPile] = [Holds(0)],
        [ConditionType.LastDiscarded] =
        [
            Who(0, TargetType.Self),
            Category(1),
            CardTypes(2),
            Elements(3),
            Yes(4, "not"),
            Word("isCategory", 5, CardCategory.Any),
            Word("isCardType", 6, CardType.Any),
            Word("isElement", 7, Element.Any),
            Yes(8, "notBurned"),
        ],
        [ConditionType.AccessToElement] = [Word<Element>("element", 0), Holds(1)],
        [ConditionType.AttackedSinceLastTurn] = [Holds(0)],
    };

    public static Args Of(EffectType type, BespokeEffectType bespoke) =>
        type == EffectType.Bespoke ? BespokeEffects.GetValueOrDefault(bespoke, []) : Effects.GetValueOrDefault(type, []);

    public static Args Of(TriggerType type) => Triggers.GetValueOrDefault(type, []);

    public static Args Of(ConditionType type) => Conditions.GetValueOrDefault(type, []);

    private static Args Protection() =>
        [
            Word(0, EffectField.Target, TargetType.AllOrAnyone),
            CardTypes(1),
            Elements(2),
            Yes(3, EffectField.ThisBuff),
            Yes(4, EffectField.IncludeThisBuff),
            Plainly<int>(5, EffectField.BuffsToLeft, 0),
            Plainly<int>(6, EffectField.BuffsToRight, 0),
            Plainly<int>(7, EffectField.MaxAmount, 0),
        ];

    private static Args ComboPrice() =>
        [
            Number(0, EffectField.Value, 1),
            Word(3, EffectField.Order, Order.Any),
            Category(4),
            Word(5, EffectField.Target, TargetType.Self),
            Word(6, EffectField.ComboCost, ComboCost.TwoAndAbove),
        ];

    private static Args DamageTaken() => [Plainly<int>("atLeast", 0, 1), Category(2), Who(3, TargetType.AllOrAnyone), CardTypes(4)];

    private static Args Played() => [Who(0, TargetType.Self), Elements(1), CardTypes(2), Category(3), Yes(4, "burnOnly")];

    private static Args HealthChanged(TargetType who) => [Plainly<int>("atLeast", 1, 1), Who(0, who)];

    private static Args BuffsTaken() => [Who(0, TargetType.AllOrAnyone), CardTypes(2), new("some", typeof(bool), 3, Plain, 1)];

    private static Args CardsPlayed() =>
        [Compared(3), Who(5, TargetType.Self), Category(0), CardTypes(6), Elements(1), Yes(2, "abilitiesToo")];

    private static Args LastCard() =>
        [Category(0), CardTypes(1), Elements(2), Word("order", 3, Order.Any), Who(4, TargetType.Self), Yes(5, "not")];

    private static Argument Number(int slot, EffectField field, int? nothing = null, int extra = -1) =>
        new(NameOf(field), typeof(int), slot, Amount, nothing, extra) { Field = field };

    private static Argument Plainly<T>(int slot, EffectField field, int? nothing = null) =>
        new(NameOf(field), typeof(T), slot, Plain, nothing) { Field = field };

    private static Argument Plainly<T>(string name, int slot, int? nothing) => new(name, typeof(T), slot, Plain, nothing);

    private static Argument Yes(int slot, EffectField field) => Plainly<bool>(slot, field, 0);

    private static Argument Yes(int slot, string name) => Plainly<bool>(name, slot, 0);

    private static Argument Holds(int slot) => Plainly<bool>("holds", slot, 1);

    private static Argument Word<T>(int slot, EffectField field)
        where T : struct, Enum => Plainly<T>(slot, field);

    private static Argument Word<T>(int slot, EffectField field, T nothing)
        where T : struct, Enum => Plainly<T>(slot, field, Convert.ToInt32(nothing));

    private static Argument Word<T>(string name, int slot)
        where T : struct, Enum => Plainly<T>(name, slot, null);

    private static Argument Word<T>(string name, int slot, T nothing)
        where T : struct, Enum => Plainly<T>(name, slot, Convert.ToInt32(nothing));

    private static Argument Who(int slot, TargetType nothing) => Word("who", slot, nothing);

    private static Argument Category(int slot) => Word(slot, EffectField.CardCategory, CardCategory.Any);

    private static Argument CardTypes(int slot) => Word(slot, EffectField.CardType, CardType.Any);

    private static Argument Elements(int slot) => Word(slot, EffectField.Element, Element.Any);

    private static Argument Compared(int slot, int orOwn = -1, int reference = -1) =>
        new("is", typeof(int), slot, Comparison, null, orOwn) { ReferenceSlot = reference < 0 ? slot + 1 : reference };

    private static string NameOf(EffectField field) => char.ToLowerInvariant(field.ToString()[0]) + field.ToString()[1..];
}
