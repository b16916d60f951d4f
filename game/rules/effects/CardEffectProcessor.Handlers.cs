using System.Collections.Frozen;

/// <summary>
/// Which handler an effect type has. Those of passive effects are null: damage and healing look for them in the cards.
/// A type that is missing here is an error of the program, and told as one when a card uses it.
/// </summary>
public static partial class CardEffectProcessor
{
    private static readonly ProcessCardEffect?[] m_CardEffects = Table(
        (EffectType type) => (_, card, _, ref _, _, ref _) => Errors.LogError($"Failed to find delegate for effect {type} of {card.Name}"), new()
        {
            [EffectType.None] = null,
            [EffectType.ReduceDamageReceived] = null,
            [EffectType.IncreaseDamageDone] = null,
            [EffectType.CapIncomingDamage] = null,
            [EffectType.IncreaseDamageReceived] = null,
            [EffectType.ReduceDamageDone] = null,
            [EffectType.IncreaseHealingDone] = null,
            [EffectType.IncreaseHealingReceived] = null,

            [EffectType.Bespoke] = DoBespokeEffect,
            [EffectType.Damage] = DoDamage,
            [EffectType.Heal] = DoHeal,
            [EffectType.ReduceHealingDone] = DoHealReduction,
            [EffectType.ReduceHealingReceived] = DoHealReduction,
            [EffectType.SetHealth] = DoSetHealth,
            [EffectType.ChooseTarget] = DoChooseTarget,
        });

    private static readonly ProcessCardEffect?[] m_BespokeCardEffects = Table(
        (BespokeEffectType type) => (_, card, _, ref _, _, ref _) => Errors.LogError($"Failed to find delegate for bespoke effect {type} of {card.Name}"), new()
        {
            [BespokeEffectType.None] = null,
            [BespokeEffectType.CantRemoveOrReturnMechActionBuffs] = null,
        });

    /// <summary>Effects whose buff lights up on the board while they run.</summary>
    private static readonly FrozenSet<EffectType> m_EffectsToFrame =
    [
        EffectType.Damage, EffectType.Heal, EffectType.DrawCards, EffectType.ExpireThisBuff, EffectType.RestartBuffs, EffectType.SetHealth,
        EffectType.MoveItemsToDeck, EffectType.RemoveItems, EffectType.MoveBuffsInPlayTo, EffectType.TriggerAbilities,
    ];

    private static readonly FrozenSet<BespokeEffectType> m_BespokeEffectsToFrame =
    [
        BespokeEffectType.DiscardCardToDamage, BespokeEffectType.MoveLastDiscardedCombosToHand, BespokeEffectType.RemoveOwnBuffsToDamageFIXED,
        BespokeEffectType.DrawUntilAsManyAsEnemy, BespokeEffectType.DiscardTopCardFromAttackers, BespokeEffectType.MoveCardFromHandToDeckToDamage,
        BespokeEffectType.DamageOrHealBasedOnBuffs, BespokeEffectType.DrawBasedOnBuffsInPlay, BespokeEffectType.HealBasedOnStoredCards,
        BespokeEffectType.ReduceHandSize, BespokeEffectType.HealBasedOnBuffRotationValue,
    ];

    private static void DoBespokeEffect(Player player, CardInPlay card, CardEffect effect, ref CardEffectInfo info, Player attacker, ref SpecificEffectInfo pass) =>
        m_BespokeCardEffects[(int)effect.m_BespokeEffectType]?.Invoke(player, card, effect, ref info, attacker, ref pass);

    private static ProcessCardEffect?[] Table<T>(Func<T, ProcessCardEffect> missing, Dictionary<T, ProcessCardEffect?> handlers) where T : struct, Enum =>
        [.. Enum.GetValues<T>().Select(type => handlers.TryGetValue(type, out var handler) ? handler : missing(type))];
}
