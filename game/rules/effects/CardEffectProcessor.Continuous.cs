/// <content>
/// The continuous effects of cards in play: restrictions, costs and limits. That state is cleared and recalculated just before it
/// is read, and each handler adds its card's share.
/// </content>
public static partial class CardEffectProcessor
{
    private static void DoReduceComboCost(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        foreach (var target in player.board.Targets(player, card, info.m_Target, attacker))
            target?.state.AddComboReduction(info.m_ComboCost, info.m_CardCategory, info.m_Order, info.m_Value);
    }

    private static void DoIncreaseComboCost(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        foreach (var target in player.board.Targets(player, card, info.m_Target, attacker))
            target?.state.AddComboIncrease(info.m_CardCategory, info.m_Order, info.m_Value);
    }

    private static void DoBuffHero(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        foreach (var target in player.board.Targets(player, card, info.m_Target, attacker))
            target?.state.AddHeroBuff(info.m_HeroBuff);
    }

    private static void DoRestrictHero(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        var targets = player.board.Targets(player, card, info.m_Target, attacker);
        foreach (var target in targets)
        {
            if (target is null)
            {
                var names = string.Concat(targets.Select(static target => target is null ? " NULL " : $" {target} "));
                player.Log(
                    $"Null target in DoRestrictHero() for card '{card.Name}' ({info.m_Target}) | Target List: {names}",
                    EventLog.VerboseLevel.Error
                );
                return;
            }
            target.state.AddRestriction(info.m_Restriction);
        }
    }

    private static void DoIncreaseCornerValues(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    ) => player.state.CornerIncreases += info.m_Value;

    private static void DoBypassDamageReduction(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    ) => player.state.DamageReductionBypass += info.m_Value;

    private static void DoIncreaseItemAllowance(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    ) => player.state.RemainingItemAllowance += info.m_Value;

    private static void DoTopOfDiscardCountsAsAnyElement(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    ) => player.state.TopOfDiscardCountsAsAnyElement = true;
}
