/*
 * Builds the recipes for the round achievement sprites. All joins the fixed Designs with one
 * design per order taken from Orders, leaving out "none", and wraps each in a SpriteRecipe named
 * "achievement-" plus its name. Nothing is painted at that point: the lambda keeps the icon and
 * enamel, and Paint runs when SpriteRecipe.Paint calls it with a picture.
 */
namespace Art;

/// <summary>The icons of achievements: round, to lie between two halves of a wreath.</summary>
public static class Medals
{
    /// <summary>
    /// Names must differ from one another and from the keys in Orders.All, because both end up as
    /// sprite names with the same prefix.
    /// </summary>
    private static readonly (string Name, string Icon, string Enamel)[] Designs =
    [
        ("wins", "crossed-swords", "red"),
        ("matches", "card-play", "azure"),
        ("practice", "archery-target", "leaf"),
        ("ranked", "laurel-crown", "violet"),
        ("streak", "flame", "ember"),
        ("damage", "battle-axe", "red"),
        ("healing", "hearts", "jade"),
        ("defence", "round-shield", "steel"),
        ("buffs", "clockwise-rotation", "sea"),
        ("combos", "linked-rings", "plum"),
        ("items", "knapsack", "umber"),
        ("abilities", "star-swirl", "azure"),
        ("cards", "card-random", "night"),
        ("mythic", "cut-diamond", "violet"),
        ("decks", "card-draw", "sea"),
        ("boosters", "present", "wine"),
        ("playmats", "treasure-map", "steel"),
        ("avatars", "drama-masks", "umber"),
        ("level", "upgrade", "azure"),
        ("missions", "scroll-unfurled", "wine"),
        ("friends", "shaking-hands", "leaf"),
        ("scans", "crystal-ball", "night"),
        ("heroes", "visored-helm", "plum"),
        ("time", "hourglass", "sea"),
    ];

    public static IEnumerable<SpriteRecipe> All() =>
        Designs
            .Concat(
                Orders
                    .All.Where(order => order.Key != "none")
                    .Select(order => (Name: order.Key, order.Value.Icon, Enamel: order.Value.Ramp))
            )
            .Select(design => new SpriteRecipe(
                $"achievement-{design.Name}",
                66,
                66,
                picture => Paint(picture, design.Icon, design.Enamel)
            ));

    /// <summary>
    /// The disc goes down first and the gilt icon on top of it. A radius of 32 around 33 leaves one
    /// unit free at each edge of the 66-unit sprite.
    /// </summary>
    private static void Paint(Picture picture, string icon, Ramp enamel) =>
        picture
            .Lay(Carving.Enamel with { Ramp = enamel, Gain = 0.5f, Gloss = 0.1f }, SvgPaths.Circle(33, 33, 32))
            .Lay(Carving.Gilt with { Metal = false, Gain = 1.45f, Swell = 0.2f, Depth = 4 }, Shape.OfIcon(icon, 33, 33, 42));
}
