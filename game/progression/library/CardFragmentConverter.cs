/// <summary>What one kind of card costs to craft, and what a surplus copy of it pays, in crafting currency.</summary>
public sealed class CardFragmentConverter
{
    public CardType type { get; init; }

    public CardAsset.Rarity rarity { get; init; }

    public bool onlyAvailableFromToy { get; init; }

    public bool onlyAvailableFromStarter { get; init; }

    public int craftingCost { get; init; }

    public int recycleValue { get; init; }

    public bool AppliesTo(CardAsset card) =>
        type == card.GetCardType()
        && rarity == card.rarity
        && onlyAvailableFromToy == card.onlyAvailableFromToy
        && onlyAvailableFromStarter == card.onlyAvailableFromStarter;
}
