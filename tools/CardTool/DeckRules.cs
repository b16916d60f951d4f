/// <summary>The rules for a deck that players may bring to a match. Tutorial decks may have any length.</summary>
public static class DeckRules
{
    private const int ActionCards = 30;
    private const int ComboCards = 5;

    /// <summary>One line for each mistake.</summary>
    public static IEnumerable<string> Check(CardsAsset cards) =>
        cards
            .CountBy(static deck => deck.Id)
            .Where(static name => name.Value > 1)
            .Select(static name => $"{name.Key}: {name.Value} decks have this name, so only the first is found")
            .Concat(cards.SelectMany(Check));

    private static IEnumerable<string> Check(DeckAsset deck)
    {
        var hero = deck.Hero;
        var copies = deck.CountBy(static card => card).ToArray();
        var tags = hero.m_CardBehaviour.m_Tags;
        var combos =
            ComboCards + (tags.HasFlag(CardTags.AllowsAdditionalCombo) ? 1 : 0) - (tags.HasFlag(CardTags.ReducesComboAllowance) ? 1 : 0);
        foreach (var (card, count) in copies)
        {
            if (count > card.type.GetMaxValidDigitalCopies())
                yield return $"{deck.Id}: {count} copies of {card}";
            var elements =
                card.IsCombo ? card.cost
                : card.IsItem ? []
                : [card.element];
            foreach (var element in elements)
                if (
                    element != Element.Unaligned
                    && !hero.ElementMatches(element)
                    && !deck.Any(item => item.IsItem && item.ElementMatches(element))
                )
                    yield return $"{deck.Id}: {hero} has no {element.ToString().Replace("_Any", "").Split('_')[^1]} for {card}";
        }
        if (deck.Id.StartsWith("Tutorial", StringComparison.Ordinal))
            yield break;
        if (deck.Count(static card => card.IsAction) is var actions and not ActionCards)
            yield return $"{deck.Id}: {actions} action cards, not {ActionCards}";
        if (deck.Count(static card => card.IsCombo) is var found && found != combos)
            yield return $"{deck.Id}: {found} combos, not {combos}";
    }
}
