public static partial class CardEffectProcessor
{
    /// <summary>Settles whom the rest of the card is about: the next player, or whoever its owner names.</summary>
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
        card.AttackRecipient = card.RestrictionRecipient = chosen;
    }
}
