public static partial class CardEffectProcessor
{
    /// <summary>Sets the target of the card's remaining effects: the next player, or the one that its owner chooses.</summary>
    private static void DoChooseTarget(
        Player player,
        CardInPlay card,
        CardEffect effect,
        ref CardEffectInfo info,
        Player attacker,
        ref SpecificEffectInfo pass
    )
    {
        var chosen = info.m_ExcludeSelf ? player.board.GetTarget(player) : player.SelectHero(card);
        card.AttackRecipient = chosen;
        card.RestrictionRecipient = chosen;
    }
}
