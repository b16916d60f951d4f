/*
 * Builds 40 by 40 recipes for interface signs and card types from two dictionaries of shapes. Both
 * go through Paint, which takes the dictionary key as the sprite's name and lays all shapes of an
 * entry in one body; the dictionaries are separate only because their bodies differ.
 */
namespace Art;

/// <summary>Plain signs that are drawn here, because an icon would have too much detail for their size.</summary>
public static class Glyphs
{
    /// <summary>
    /// Points left and is centred on the origin, so a turn keeps it centred: 90 degrees points it
    /// up, 180 right and 270 down.
    /// </summary>
    private const string Arrow = "M-16 0L0 -15V-6H15V6H0V15Z";

    /// <summary>
    /// Keys are sprite names, so renaming one renames the sprite. A repeated key would silently
    /// replace the earlier entry, because this form of initialiser assigns through the indexer.
    /// </summary>
    private static readonly Dictionary<string, Shape[]> Outlines = new()
    {
        ["home"] = [Shape.OfPath("M20 4L37 20H32V35H24V24H16V35H8V20H3Z")],
        ["previous"] = [Shape.OfPath(Arrow, 20, 20)],
        ["arrow-left"] = [Shape.OfPath(Arrow, 20, 20)],
        ["arrow-up"] = [Shape.OfPath(Arrow, 20, 20, 90)],
        ["arrow-right"] = [Shape.OfPath(Arrow, 20, 20, 180)],
        ["arrow-down"] = [Shape.OfPath(Arrow, 20, 20, 270)],
        ["chevron"] = [Shape.OfPath("M24 6L10 20L24 34L29 29L20 20L29 11Z")],
        ["minus"] = [Shape.OfPath("M6 15H34V25H6Z")],
        ["options"] = [Shape.OfIcon("cog", 20, 20, 36)],
        ["dismiss"] = [Shape.OfLine("M9 9L31 31M31 9L9 31", 6.5f)],
        ["block"] = [Shape.OfLine(SvgPaths.Circle(20, 20, 13.5f) + "M11 11L29 29", 5)],
        ["quit"] = [Shape.OfLine("M28.1 10.8A13 13 0 1 1 11.9 10.8M20 5V20", 4.6f)],
    };

    /// <summary>The signs of card types, which stand on a small dark stone.</summary>
    private static readonly Dictionary<string, Shape[]> CardTypes = new()
    {
        ["type-attack"] = [Shape.OfPath("M0 -23L5 -16V6H11V11H2.6V17H4.4V22H-4.4V17H-2.6V11H-11V6H-5V-16Z", 19.5f, 20, 45, 0.94f)],
        ["type-defend"] =
        [
            Shape.OfPath("M20 3L34 8V19C34 28 28 34 20 38C12 34 6 28 6 19V8Z"),
            Shape.OfPath("M20 8L30 11.6V19C30 25 26 30 20 33Z") with
            {
                Erase = true,
            },
        ],
        ["type-buff"] = [Shape.OfLine("M31 26A12.5 12.5 0 1 1 26 9.5", 5.5f), Shape.OfPath("M36 18L20 17L31 3Z")],
    };

    /// <summary>
    /// The spreads collect the recipes at once, but the pictures are still painted only when each
    /// recipe's callback runs.
    /// </summary>
    public static IEnumerable<SpriteRecipe> All() =>
        [.. Paint(Outlines, Carving.Ivory with { Depth = 4, Gain = 1.1f }), .. Paint(CardTypes, Carving.BrightIvory)];

    private static IEnumerable<SpriteRecipe> Paint(Dictionary<string, Shape[]> glyphs, Body body) =>
        glyphs.Select(glyph => new SpriteRecipe(glyph.Key, 40, 40, picture => picture.Lay(body, glyph.Value), 4));
}
