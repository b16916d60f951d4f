/*
 * Checks the content tables that decide what players are paid and what things cost. Run joins the
 * results of independent checks into one list, and each check yields a line for each mistake
 * instead of stopping at the first. The checks share no state of their own: they read the loaded
 * singletons and the current world's resources, which must be readable before Run is called.
 * CheckPayout yields only reasons, to which Run adds file and entry, while the others write the
 * whole line themselves.
 */
using Tarvel.Infrastructure;

/// <summary>Finds mistakes in payouts, prices, reward tables and curves that reading their files does not show.</summary>
internal static class EconomyCheck
{
    private static PayoutCatalog Catalog => PayoutCatalog.Instance;

    public static IEnumerable<string> Run() =>
        [
            .. Catalog.SelectMany(payout => CheckPayout(payout).Select(reason => $"{payout.GetType().Name}.json: {payout}: {reason}")),
            .. CheckDefault<AvatarIcon>(static avatar => avatar.defaultAvatar),
            .. CheckDefault<CardBack>(static cardBack => cardBack.defaultCardBack),
            .. CheckDefault<Playmat>(static playmat => playmat.defaultPlaymat),
            .. CheckCardPrices(),
            .. CheckCosmeticPrices(),
            .. World.Current.Resources.GetAll<RewardTable>().SelectMany(CheckTable),
            .. CheckCurves(),
            .. CheckConfig(),
        ];

    private static IEnumerable<string> CheckPayout(PayoutAsset payout)
    {
        if (payout.PayoutId.Length == 0 || payout.PayoutId.Contains('/'))
            yield return "its id is empty or contains '/'";
        if (payout.frontFacingName.Length == 0)
            yield return "it has no name";
        if (!TableCheck.HasPicture(payout.icon))
            yield return $"there is no picture '{payout.icon}'";
        // The "or" belongs to the type pattern, so the table lookup applies to booster packs and
        // chests alike.
        if (payout is BoosterPack or LootChest && !PayoutRewardMappings.Instance.TryGetRewardTable(payout, out _))
            yield return "PayoutRewardMappings.json gives it no table";
        if (payout is DeckUnlock { deck: null })
            yield return "it has no deck";
        // The pattern does not match a null deck, so a missing deck is reported once above and
        // causes no exception here.
        if (payout is DeckUnlock { deck.frontFacingName.Length: > UserDeck.MAX_DECK_NAME_LENGTH } unlock)
            yield return $"players see only {UserDeck.MAX_DECK_NAME_LENGTH} letters of its deck's title \"{unlock.deck.frontFacingName}\"";
        // Only cosmetics that can be bought with crafting currency need a price. A null cost means
        // that there is none for this one.
        if (
            payout is RarityUnlockAsset { unlockableWithCraftingCurrency: true } cosmetic
            && RarityUnlockCosts.Instance.GetRarityUnlockAssetCost(cosmetic) is null
        )
            yield return "RarityUnlockCosts.json gives it no price";
    }

    /// <summary>
    /// A missing default and a default that is not always available give the same message, because
    /// "is not" also matches null. Only the first default is examined.
    /// </summary>
    private static IEnumerable<string> CheckDefault<T>(Func<T, bool> isDefault)
        where T : RarityUnlockAsset
    {
        if (Catalog.GetAssetsOfType<T>().FirstOrDefault(isDefault) is not { IsAlwaysAvailable: true })
            yield return $"{typeof(T).Name}.json: default: there must be one that is always available";
    }

    private static IEnumerable<string> CheckCardPrices()
    {
        var prices = CardFragmentConverters.Instance;
        foreach (var card in CardsAsset.Instance.AllCards.Where(CardAssetExt.IsCollectable))
        {
            // One matching row is enough; several matching rows are not reported.
            if (!prices.data.Any(row => row.AppliesTo(card)))
                yield return $"CardFragmentConverters.json: {card}: no row applies to it";
        }
        // A recycle value above the cost would let players gain by crafting and recycling in turn:
        // at cost 100 and value 120, each round earns 20. Equal values pass.
        foreach (var row in prices.data.Where(static row => row.recycleValue < 0 || row.recycleValue > row.craftingCost))
            yield return $"CardFragmentConverters.json: {row.rarity} {row.type}: the recycle value must lie between 0 and the cost";
    }

    /// <summary>
    /// The same rule as for cards: a refund may equal the cost but not exceed it.
    /// </summary>
    private static IEnumerable<string> CheckCosmeticPrices() =>
        RarityUnlockCosts
            .Instance.unlockCosts.Where(static row =>
                row.craftingCurrencyRefundValue < 0 || row.craftingCurrencyRefundValue > row.craftingCurrencyCost
            )
            .Select(static row =>
                $"RarityUnlockCosts.json: {row.rarityLevel} {row.rarityUnlockSubtypeName}: the refund must lie between 0 and the cost"
            );

    private static IEnumerable<string> CheckTable(RewardTable table)
    {
        foreach (var (index, entry) in table.entries.Index())
        {
            var where = $"RewardTable.json: {table}, entry {index + 1}";
            // A range of a single number is valid. int.MaxValue is refused as the upper end, since
            // it is the one int that overflows when 1 is added.
            if (entry.minRange < 0 || entry.maxRange < entry.minRange || entry.maxRange == int.MaxValue)
                yield return $"{where}: {entry.minRange} to {entry.maxRange} is not a valid range";
            if (entry.weight < 0 || entry.chance is < 0 or > 1)
                yield return $"{where}: a weight is at least 0, and a chance lies between 0 and 1";
            // Looks only one level down, which is enough to find an empty table, because Run
            // passes every reward table through this method.
            if (entry.dropTableValue is RewardTable { entries: [] } empty)
                yield return $"{where}: there is nothing in '{empty}'";
        }
    }

    /// <summary>
    /// The first number may be 0, the later ones may not: 0, 100, 250 passes, while 0, 100, 0 is
    /// reported. A curve with fewer than two numbers is reported too.
    /// </summary>
    private static IEnumerable<string> CheckCurves() =>
        World
            .Current.Resources.GetAll<XPCurve>()
            .Where(static curve => curve.levelXP.Length < 2 || curve.levelXP.Skip(1).Contains(0u))
            .Select(static curve => $"XPCurve.json: {curve}: every level must take some experience");

    /// <summary>
    /// Goes through the public properties by reflection, so a new setting is checked without a
    /// change here. Only debugAllCardsCurrency may be null.
    /// </summary>
    private static IEnumerable<string> CheckConfig() =>
        typeof(ProgressionConfig)
            .GetProperties()
            .Where(static property =>
                property.Name != nameof(ProgressionConfig.debugAllCardsCurrency) && property.GetValue(ProgressionConfig.Instance) is null
            )
            .Select(static property => $"ProgressionConfig.json: {property.Name}: it is missing");
}
