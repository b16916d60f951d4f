public partial class AIController
{
    /// <summary>Pays for a combo with random hand cards, using no more than needed.</summary>
    public static ComboPaymentResult DoSelectComboPayment(
        PlayerState state,
        ICard card,
        List<ElementBits> cost,
        CardList cards,
        int numWildCards,
        Player.ComboFlags comboFlags
    )
    {
        List<ICard> selection = [];
        var remaining = cost;
        var wild = numWildCards;
        var candidates = FilterComboPaymentCards(cards, cost, comboFlags, selection);
        var refused = new HashSet<ICard>();
        while (remaining.Count > wild && candidates.Count > 0)
        {
            var drawn = candidates[RandomOf(state).Range(0, candidates.Count - 1)];
            List<ICard> offered = [.. selection, drawn];
            Try(offered);
            // Exclude cards that add nothing to the payment, or they would be picked forever.
            refused.UnionWith(offered.Except(selection));
            candidates = FilterComboPaymentCards(cards, remaining, comboFlags, selection);
            candidates.RemoveAll(candidate => selection.Contains(candidate) || refused.Contains(candidate));
        }
        // The random picks reached a dead end. Offer the whole hand, in the order in which the rules found that it can pay.
        if (remaining.Count > wild)
            Try([.. cards.Reverse()]);
        return new ComboPaymentResult([.. selection.Select(static paid => paid.ID)], cancelled: false);

        void Try(List<ICard> payment)
        {
            remaining = [.. cost];
            wild = numWildCards;
            selection = CardAsset.OptimiseComboPayment(card, remaining, payment, ref wild, comboFlags);
        }
    }

    /// <summary>Returns the cards that can still contribute to the payment, in their original order.</summary>
    /// <param name="selection">What pays already. One unaligned card may pay for Storm, no second one.</param>
    public static List<ICard> FilterComboPaymentCards(
        IEnumerable<ICard> cards,
        List<ElementBits> remaining,
        Player.ComboFlags comboFlags,
        IReadOnlyCollection<ICard>? selection
    )
    {
        if (remaining.Count == 0)
            return [];
        var access = (ElementBits)(comboFlags & Player.ComboFlags.AllAccess);
        var mayUseUnaligned =
            (comboFlags & Player.ComboFlags.CanUseUnaligned) != 0
            && (
                selection is null
                || (
                    !selection.Any(static paid => CardAsset.Of(paid).ElementMatches(Element.Unaligned))
                    && remaining.Exists(static entry => (entry & ElementBits.Storm_Any) != 0)
                )
            );
        return [.. cards.Where(card => IsWithinReach(CardAsset.Of(card)) && Helps(CardAsset.Of(card)))];

        bool IsWithinReach(CardAsset card) => card.element is Element.Unaligned or Element.None || card.ElementMatches(access);

        bool Helps(CardAsset card) =>
            (mayUseUnaligned && card.ElementMatches(Element.Unaligned))
            || remaining.Exists(card.ElementMatches)
            || card.CountsAsAnyElementForCombo;
    }
}
