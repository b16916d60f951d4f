namespace CardData;

/// <summary>The colours, icons and texts of card properties.</summary>
public static class CardLooks
{
    public static Color Colour(this Order order) => OrderColours.Instance[(int)order];

    /// <summary>Returns the colour of an element's order.</summary>
    public static Color Colour(this Element element) => element.ToOrder().Colour();

    /// <summary>The order of the card's element, or its first order if it has no element.</summary>
    public static Order MainOrder(this CardAsset card) => card.element != Element.Unaligned ? card.element.ToOrder() : card.order1;

    public static Sprite Icon(this Order order) => OrderIcons.Instance[(int)order];

    public static Sprite PlainIcon(this Order order) => OrderIconsPlain.Instance[(int)order];

    public static Sprite Icon(this Element element) => ElementIcons.Instance[(int)element];

    public static Color Colour(this CardAsset.Rarity rarity) => RarityColours.Instance[(int)rarity];

    public static Color TextColour(this CardAsset.Rarity rarity) => RarityTextColours.Instance[(int)rarity];

    public static string String(this CustomDialogButton button) => DialogStrings.Instance[(int)button];

    /// <summary>Requests the faces of a deck's hero and cards before they are shown.</summary>
    public static void RenderDeck(this DeckAsset deck)
    {
        foreach (var card in deck.Distinct)
            UICardManager.RequestCardTextureHD(card.id);
    }
}
