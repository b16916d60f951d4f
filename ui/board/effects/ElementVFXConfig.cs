using CardData;

/// <summary>
/// Chooses one kind of effect for a card: its own if it has one, that of its order for a combo, else that of its element.
/// </summary>
public sealed class ElementVFXConfig
{
    public CardPrefabs? bespoke { get; init; }

    public OrderPrefabGroup? combo { get; init; }

    public ElementPrefabGroup? normal { get; init; }

    /// <param name="cardID">The id of the card's definition.</param>
    public Template? GetPrefab(int cardID, Element element, int amount)
    {
        var comboEffect = CardsAsset.FindCard(cardID) is { IsCombo: true } card ? combo?[amount]?[card.order1] : null;
        return bespoke?[cardID] ?? comboEffect ?? normal?[amount]?[element];
    }
}
