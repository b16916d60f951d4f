using CardData;

/// <summary>What the statistics panel counts.</summary>
public static class DeckStatistics
{
    public const int NamedElements = 3;

    /// <summary>
    /// Counts the action cards of three elements, and all others as <see cref="Element.Unaligned"/>. An unused place holds
    /// <see cref="Element.None"/>.
    /// </summary>
    public static (Element Element, int Count)[] CountElements(UserDeck deck)
    {
        var actions = deck.Deck.Where(static card => card.IsAction).ToList();
        var named = (deck.HasHero ? deck.Hero.stats : ElementsOfSmallestOrder(actions)).Take(NamedElements).ToList();
        named.AddRange(Enumerable.Repeat(Element.None, NamedElements - named.Count));
        var counts = actions.CountBy(card => named.Contains(card.element) ? card.element : Element.Unaligned).ToDictionary();
        return [.. named.Append(Element.Unaligned).Select(element => (element, counts.GetValueOrDefault(element)))];
    }

    /// <summary>Counts action and combo cards alike.</summary>
    public static int CountCategory(UserDeck deck, CardCategory category) => deck.Deck.Count(card => card.GetCardCategory() == category);

    private static Element[] ElementsOfSmallestOrder(List<CardAsset> actions) =>
        actions
            .CountBy(static card => card.MainOrder())
            .Where(static order => order.Key != Order.Unaligned)
            .OrderBy(static order => order.Value)
            .Select(static order => CardLibraryFilter.ElementsOf(order.Key))
            .FirstOrDefault([]);
}
