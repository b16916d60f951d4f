using CardData;

/// <summary>The pictures of the starter decks.</summary>
internal static class StarterDeckLooks
{
    public static Sprite PictureOf(DeckAsset deck) =>
        deck.icon.Length > 0 ? World.Current.Get<UISprites>()[deck.icon] : PictureOf(deck.Hero.order1);

    public static Sprite PictureOf(Order order) => World.Current.Get<UISprites>()[$"deck-{order.ToString().ToLowerInvariant()}"];

    /// <summary>The six orders that have a starter deck.</summary>
    public static IEnumerable<Order> Orders => Enum.GetValues<Order>().Where(static order => order is >= Order.Astral and <= Order.Tech);
}
