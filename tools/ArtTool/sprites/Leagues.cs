/*
 * Builds one 100 by 112 shield recipe for each row of Ladder. Paint works from back to front:
 * feathers, the metal shield, the coloured field, the icon and, for the last row, a crown. That
 * last row is singled out by its position, so the sequence of the table matters.
 */
using static Art.Carving;

namespace Art;

/// <summary>The shields of the ranked leagues. Each has an outline, a metal and a field of its own, and higher ones grow wings.</summary>
public static class Leagues
{
    private const string Heater = "M0 -46L16 -37L38 -36C41 -4 33 28 0 52C-33 28 -41 -4 -38 -36L-16 -37Z";

    /// <summary>
    /// Keep the highest league at the end: Paint gives the last row the pearl metal, the lowered
    /// icon and the crown.
    /// </summary>
    private static readonly League[] Ladder =
    [
        new("unranked", Heater, Metals.Pewter, "black", null, 0),
        new("bronze", SvgPaths.Circle(0, 0, 41), Metals.Bronze, "umber", "battle-axe", 0),
        new(
            "silver",
            "M-35 -40H35V4C35 28 18 42 0 52C-18 42 -35 28 -35 4Z",
            "#0A0C12 #3C4450 #98A4B4 #DCE4EC #FFFFFF",
            "steel",
            "crossed-swords",
            0
        ),
        new("gold", Heater, Metals.Gold, Metals.Blood, "winged-sword", 0),
        new("platinum", "M0 -48L32 -28V24L0 52L-32 24V-28Z", "#04100E #34605C #90C4BC #DCF8F0 #FFFFFF", "sea", "eagle-emblem", 2),
        new("diamond", "M-20 -38H20L38 -12L0 52L-38 -12Z", Metals.Diamond, "azure", "cut-diamond", 3),
        new("master", "M0 -26L30 -30C36 4 26 32 0 53C-26 32 -36 4 -30 -30Z", Metals.Opal, "violet", "polar-star", 5),
    ];

    public static IEnumerable<SpriteRecipe> All() =>
        Ladder.Select(league => new SpriteRecipe($"league-{league.Name}", 100, 112, picture => Paint(picture, league), 5));

    private static void Paint(Picture picture, League league)
    {
        // Records compare by value, so a row equal to the last in all its fields would count as
        // master too.
        var isMaster = league == Ladder[^1];
        var metal = Gilt with { Ramp = league.Metal, Pearl = isMaster ? Metals.Pearl : null, Depth = 9, Gain = 1.2f, ShadowSize = 2 };
        // Feathers are counted per side, because each is mirrored at x = 50. Every next one sits
        // 11 higher, 1.5 further out and 3 degrees more turned. They go first, so the shield
        // covers their roots.
        for (var i = 0; i < league.Feathers; i++)
            picture.Lay(
                metal with
                {
                    Swell = 0.4f,
                },
                Shape.OfPath(SvgPaths.Leaf(42, 9), 70 + i * 1.5f, 94 - i * 11, -52 - i * 3) with
                {
                    Mirror = 50,
                }
            );
        var outline = Shape.OfPath(league.Outline, 50, 55);
        // The field is the same outline at 0.83 of its size around the same middle, so the metal
        // stays visible as a rim.
        picture
            .Lay(metal, outline)
            .Lay(Enamel with { Ramp = league.Field, Gain = 0.5f, Shadow = 0.6f, ShadowSize = 0.8f }, outline with { Scale = 0.83f });
        // Unranked has no icon and keeps a bare field. Winged shields get a smaller icon, and
        // master's sits 7 units lower to make room for the crown.
        if (league.Icon is { } icon)
            picture.Lay(
                metal with
                {
                    Metal = false,
                    Gain = 1.5f,
                    Depth = 5,
                    ShadowSize = 1.4f,
                },
                Shape.OfIcon(icon, 50, isMaster ? 61 : 54, league.Feathers > 0 ? 42 : 50)
            );
        if (isMaster)
            Ornaments.Crown(picture, 50, 36, 0.56f);
    }

    private sealed record League(string Name, string Outline, string Metal, string Field, string? Icon, int Feathers);
}
