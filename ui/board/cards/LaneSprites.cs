using CardData;

/// <summary>The indices of <see cref="BuffCardSprites"/> that the board uses, and the sprites that depend on an order.</summary>
public static class LaneSprites
{
    /// <summary>The index of the number 0; the number n follows n places later.</summary>
    public const int FirstDigit = 50;

    private const int UsableAbility = 21;
    private const int UnusableAbility = 28;

    /// <summary>Shows the star of an ability: gold if it can be used now, dull otherwise.</summary>
    public static void ShowAbility(Image star, bool isUsable)
    {
        star.Sprite = UIHelpers.GetBuffCardSprite(isUsable ? UsableAbility : UnusableAbility);
        star.Color = isUsable ? Color.White : new Color(0.4f, 0.42f, 0.55f);
    }

    /// <summary>Whether an image is the star of an ability that can be used now.</summary>
    public static bool ShowsUsableAbility(Image image) =>
        image.Sprite == UIHelpers.GetBuffCardSprite(UsableAbility) && image.Color == Color.White;

    public static Sprite Tile(Order order) => BoardParts.Sprites[$"tile-{NameOf(order)}"];

    /// <param name="position">Clockwise from 0 at the top left; each stone points to its own corner.</param>
    public static Sprite Stone(Order order, bool turns, int position) =>
        BoardParts.Sprites[$"stone-{NameOf(order)}-{(turns ? "turns" : "stays")}-{position}"];

    private static string NameOf(Order order) => order is >= Order.Astral and <= Order.Tech ? order.ToString().ToLowerInvariant() : "none";
}
