/// <content>
/// Validates the tables before a deck is built from them. A mistake disables one table, or deck generation, but never breaks a
/// match.
/// </content>
public sealed partial class AIDeckCreator
{
    private readonly Dictionary<Element, RewardTable> actionCardsOfElements = [];
    private readonly Dictionary<Order, RewardTable> combosOfOrders = [];
    private readonly Dictionary<CardAsset, RewardTable> combosOfHeroes = [];

    /// <param name="forceGeneration">Builds the tables even if deck generation is disabled.</param>
    public bool ValidateAndGenerateNewDeckLookupTables(bool forceGeneration)
    {
        if (!forceGeneration && Tables.newDeckWeight <= 0)
            return false;
        if (Tables.aiDeckCoreTable is not { } core)
            return Refuse("No AI deck core reward table specified");
        if (!ValidateRewardTable(core, allowLists: true))
            return Refuse($"AI deck core reward table {core} was not valid");
        if (Tables.unalignedActionCardsTable is not { } unaligned)
            return Refuse("No AI unaligned action cards reward table specified");
        if (!ValidateRewardTable(unaligned, allowLists: true, static card => card.order1 == Order.Unaligned))
            return Refuse($"Unaligned action cards reward table {unaligned} was not valid");
        CardAsset[] heroes = [.. EnumerateRewardTableCards(core).Where(static card => card.IsHero)];
        if (heroes.Length == 0)
            return Refuse($"AI deck core reward table {core} does not contain any hero cards");

        Fill(
            actionCardsOfElements,
            "element",
            "action",
            Tables.perElementActionCardsTable.Select(static entry => (entry.Element, entry.RewardTable)),
            static (element, card) => card.IsAction && card.ElementMatches(element)
        );
        WarnOfMissing(actionCardsOfElements, "action cards for element", heroes.SelectMany(static hero => hero.stats));
        Fill(
            combosOfHeroes,
            "hero",
            "combo",
            Tables.perHeroComboCardsTable.Select(static entry => (entry.Hero, entry.RewardTable)),
            static (_, card) => card.IsCombo
        );
        WarnOfMissing(combosOfHeroes, "combo cards for cross-order hero", heroes.Where(IsCrossOrder));
        Fill(
            combosOfOrders,
            "order",
            "combo",
            Tables.perOrderComboCardsTable.Select(static entry => (entry.Order, entry.RewardTable)),
            static (_, card) => card.IsCombo
        );
        WarnOfMissing(
            combosOfOrders,
            "combo cards for order",
            heroes.Where(static hero => !IsCrossOrder(hero)).Select(static hero => hero.order1)
        );
        return true;
    }

    /// <param name="parents">The tables that contain this one, for detecting cycles.</param>
    public bool ValidateRewardTable(
        RewardTable? table,
        bool allowLists,
        Predicate<CardAsset>? allowCard = null,
        IReadOnlyList<RewardTable>? parents = null
    )
    {
        if (table is null)
            return false;
        if (parents?.Contains(table) == true)
            return Refuse($"Reward table {table} is referenced from itself via {string.Join(", ", parents)}");
        RewardTable[] path = [.. parents ?? [], table];
        foreach (var entry in table.entries)
            switch (entry)
            {
                case { type: RewardTableEntry.RewardTableEntryType.Card, dropTableValue: CardAsset card }:
                    if (Tables.bannedAICards.Contains(card))
                        return Refuse($"Reward table {table} contains AI-banned card {card}");
                    if (allowCard?.Invoke(card) == false)
                        return Refuse($"Reward table {table} contains disallowed card {card}");
                    break;
                case { type: RewardTableEntry.RewardTableEntryType.List }:
                    if (!allowLists)
                        return Refuse($"Reward table {table} contains sub-reward tables when it should not");
                    if (entry.dropTableValue is RewardTable inner && !ValidateRewardTable(inner, allowLists: true, allowCard, path))
                        return false;
                    break;
                case { type: not RewardTableEntry.RewardTableEntryType.Card }:
                    return Refuse($"Reward table {table} contains entry of type {entry.type}");
            }
        return true;
    }

    /// <summary>Returns all cards of a valid table, including those of nested tables.</summary>
    public IEnumerable<CardAsset> EnumerateRewardTableCards(RewardTable table) =>
        table.entries.SelectMany(entry =>
            entry.dropTableValue switch
            {
                CardAsset card => [card],
                RewardTable inner => EnumerateRewardTableCards(inner),
                _ => Enumerable.Empty<CardAsset>(),
            }
        );

    private static bool IsCrossOrder(CardAsset hero) => hero.order2 != Order.Unaligned;

    private static bool Refuse(string reason)
    {
        logger.LogError(reason);
        return false;
    }

    /// <summary>Only tables of action cards may contain nested tables.</summary>
    private void Fill<TKey>(
        Dictionary<TKey, RewardTable> lookup,
        string kind,
        string cards,
        IEnumerable<(TKey Key, RewardTable? Table)> entries,
        Func<TKey, CardAsset, bool> allows
    )
        where TKey : notnull
    {
        lookup.Clear();
        var title = $"{char.ToUpperInvariant(kind[0])}{kind[1..]} {cards} card table";
        foreach (var (key, table) in entries)
            if (lookup.ContainsKey(key))
                logger.LogError($"Duplicate entry in per {kind} {cards} cards tables for {kind} {key}");
            else if (table is null)
                logger.LogError($"{title} for {key} was null");
            else if (ValidateRewardTable(table, cards == "action", card => allows(key, card)))
                lookup.Add(key, table);
            else
                logger.LogError($"{title} {table} for {key} was not valid");
    }

    private static void WarnOfMissing<TKey>(Dictionary<TKey, RewardTable> lookup, string what, IEnumerable<TKey> needed)
        where TKey : notnull
    {
        foreach (var key in needed.Distinct().Where(key => !lookup.ContainsKey(key)))
            logger.LogWarning($"No reward table defined for {what} {key}");
    }
}
