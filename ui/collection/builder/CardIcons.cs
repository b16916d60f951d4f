using CardData;

internal static class CardIcons
{
    /// <summary>
    /// The elements that a hero or an item gives, a combo's cost or its two orders, or else the card's element; from left to right.
    /// </summary>
    public static Sprite[] GetElementIcons(this CardAsset card) =>
        card switch
        {
            { IsHero: true } or { IsItem: true } => [.. card.stats.Select(static element => element.Icon())],
            { IsCombo: true, IsCrossOrderCombo: true } => [card.order1.Icon(), card.order2.Icon()],
            { IsCombo: true } => [.. card.cost.Select(static element => element.Icon())],
            _ => [card.element.Icon()],
        };

    /// <summary>The name of the sprite for an attack, a defence, a buff or an item.</summary>
    public static string GetIconName(this CardCategory category) => $"type-{category.ToString().ToLowerInvariant()}";
}
