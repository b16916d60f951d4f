using Tarvel.Infrastructure;

/// <summary>Selects the cards that packs may hold, or the cosmetics that can be crafted, by rarity.</summary>
public sealed class RewardFilter
{
    public CardAsset.Rarity rarity { get; init; }

    /// <summary>For cards: the order of one of their elements.</summary>
    public Order order { get; init; } = Order.Any;

    /// <summary>Selects cosmetics instead of cards.</summary>
    public bool cosmetics { get; init; }

    /// <summary>Creates a table that gives one of the selected assets, all equally likely.</summary>
    public RewardTable ToTable() =>
        new(cosmetics ? $"{rarity} cosmetics" : $"{rarity} cards of the order {order}")
        {
            type = RewardTable.RewardTableType.Selector,
            entries = [.. cosmetics ? SelectCosmetics() : SelectCards()],
        };

    private IEnumerable<RewardTableEntry> SelectCards() =>
        CardsAsset
            .Instance.AllCards.Where(static card => card.IsCollectable() && !card.onlyAvailableFromToy && !card.onlyAvailableFromStarter)
            .Where(card => card.rarity == rarity && card.OrderMatches(order))
            .Select(static card => new RewardTableEntry { card = card });

    private IEnumerable<RewardTableEntry> SelectCosmetics() =>
        PayoutCatalog
            .Instance.GetAssetsOfType<RarityUnlockAsset>()
            .Where(cosmetic => cosmetic.unlockableWithCraftingCurrency && cosmetic.RarityLevel == rarity.ToUnlockAssetRarityLevel())
            .Select(static cosmetic => new RewardTableEntry { payout = cosmetic });
}
