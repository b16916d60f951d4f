public static partial class CardEffectProcessor
{
    /// <summary>
    /// Protects the owner's buffs from some players, or limits how many can be taken. It is re-evaluated before each removal.
    /// </summary>
    private static void DoBuffsCannotBeRemovedOrReturned(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        if (info.m_MaxAmount != 0)
        {
            player.state.SetBuffRemoveReturnLimit(info.m_Element, info.m_MaxAmount);
            return;
        }
        var lane = player.state.m_BuffsInPlay;
        var place = lane.IndexOf(card);
        var coversLane = info is { m_BuffsToLeft: 0, m_BuffsToRight: 0 };
        for (var i = 0; i < lane.Count; i++)
        {
            var reach = i < place ? info.m_BuffsToLeft : info.m_BuffsToRight;
            var isProtected =
                i == place
                    ? info.m_ThisBuff || info.m_IncludeThisBuff
                    : !info.m_ThisBuff && (coversLane || (place >= 0 && Math.Abs(i - place) <= reach));
            if (!isProtected || !BuffMatchesRemoveOrReturnCriteria(lane[i], info.m_Element, info.m_CardType))
                continue;
            if (effect.m_Type == EffectType.BuffsCannotBeRemoved)
                lane[i].UpdateWhoCanRemoveList(player, info.m_Target);
            else
                lane[i].UpdateWhoCanReturnList(player, info.m_Target);
        }
    }
}
