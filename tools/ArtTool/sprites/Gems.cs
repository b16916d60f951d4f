/*
 * Builds the recipes of the 40 by 40 gems: one for each row of the element table, one for each
 * order, and one for each pair of orders. All walks the table and then Orders.All, and hands a
 * cut, a sign and one or two orders to Gem, which fixes the material and the layers. Cuts and
 * signs are drawn around the origin, and Gem alone moves them to the middle of the picture. The
 * same table answers OrderOf, so an element's colour and its order cannot drift apart.
 */
using static Art.Carving;

namespace Art;

/// <summary>
/// The gems of elements and orders. Colour alone never tells two apart: the three elements of an order are round, square and
/// pointed, and each has a sign plain enough for a gem of 16 pixels.
/// </summary>
public static class Gems
{
    /// <summary>
    /// Middle of the 40 by 40 picture, for x and y alike.
    /// </summary>
    private const float Centre = 20;

    /// <summary>
    /// The four cuts have to stay above Elements: static fields are initialised in the order they
    /// are written, and a cut moved below the table would still be null when the table reads it.
    /// </summary>
    private static readonly string Round = SvgPaths.Circle(0, 0, 17.5f);
    private static readonly string Square = SvgPaths.Box(-16, -16, 32, 32, 5);
    /// <summary>
    /// Reaches 18.6 from the origin, which leaves 20 - 18.6 = 1.4 units on each side for the metal
    /// edge drawn along it.
    /// </summary>
    private static readonly string Pointed = "M0 -18.6Q12 -12 18.6 0Q12 12 0 18.6Q-12 12 -18.6 0Q-12 -12 0 -18.6Z";
    private static readonly string Scalloped = SvgPaths.Star(0, 0, 18.6f, 0.9f, 10);

    /// <summary>
    /// Inside a sign, an Erase shape follows the Fill it cuts: lunar is a disc of radius 11.5 that
    /// loses a disc of radius 9.5 around (6, -3), which leaves a crescent. Element names must be
    /// unique, because they name the sprites and OrderOf stops at the first match.
    /// </summary>
    private static readonly (string Element, string Order, string Cut, Shape[] Sign)[] Elements =
    [
        ("gravity", "astral", Square, [Fill(SvgPaths.Circle(0, 0, 7.5f)), Line(SvgPaths.Ellipse(0, 0, 13.5f, 4), 2) with { Turn = -32 }]),
        ("lunar", "astral", Round, [Fill(SvgPaths.Circle(0, 0, 11.5f)), Erase(SvgPaths.Circle(6, -3, 9.5f))]),
        ("solar", "astral", Pointed, [Fill(SvgPaths.Star(0, 0, 13.5f, 0.5f, 8))]),
        (
            "death",
            "dread",
            Round,
            [
                Fill("M-6 11V6C-16 2 -12 -12 0 -12S16 2 6 6V11Z"),
                Erase(SvgPaths.Circle(-4.8f, -1.5f, 3.3f) + SvgPaths.Circle(4.8f, -1.5f, 3.3f)),
            ]
        ),
        ("poison", "dread", Square, [Fill("M-5 -12H5V-9H3V-4L11 8Q12 11 8 11H-8Q-12 11 -11 8L-3 -4V-9H-5Z")]),
        ("shadow", "dread", Pointed, [Fill("M-14 0Q0 -15 14 0Q0 15 -14 0Z"), Erase(SvgPaths.Ellipse(0, 0, 3, 6))]),
        ("crystal", "mountain", Pointed, [Fill("M0 -13L8 -3L0 13L-8 -3Z"), Erase("M-9 -3.6H9V-2.4H-9Z")]),
        ("earth", "mountain", Square, [Fill("M-13 9L-3 -11L3 0L6 -4L13 9Z")]),
        (
            "fire",
            "mountain",
            Round,
            [
                new()
                {
                    // A named outline in place of a path. Its Y of 12 is an offset from the gem's
                    // middle, so it ends at 32 in the picture.
                    Outline = "flame-tongue",
                    Y = 12,
                    Scale = 0.62f,
                    Wide = 1.3f,
                },
            ]
        ),
        (
            "animals",
            "nature",
            Round,
            [
                Fill("M-7 8Q-6 0 0 0T7 8Q6 12 0 10Q-6 12 -7 8Z"),
                Fill(SvgPaths.Ellipse(4, -7, 3, 4.2f) + SvgPaths.Ellipse(10, -1, 2.6f, 3.6f)) with
                {
                    Mirror = 0,
                },
            ]
        ),
        ("forest", "nature", Square, [Fill("M0 -13L7 -3H4L11 7H2V12H-2V7H-11L-4 -3H-7Z")]),
        (
            "soul",
            "nature",
            Pointed,
            [
                Fill("M-8 -3C-8 -14 9 -14 9 -3C9 6 2 12 -6 12C0 8 -8 5 -8 -3Z"),
                Erase(SvgPaths.Circle(-3.2f, -3, 2) + SvgPaths.Circle(3.2f, -3, 2)),
            ]
        ),
        ("air", "storm", Square, [Line("M-11 -3H4C10 -3 9 -11 4 -10M-11 3H8C13 3 12 10 8 10M-9 9H0", 3.2f)]),
        ("lightning", "storm", Pointed, [Fill("M4 -14L-9 3H-1L-4 14L9 -3H1Z")]),
        ("water", "storm", Round, [Fill("M0 -13C3 -6 9 -2 9 4A9 8.5 0 0 1 -9 4C-9 -2 -3 -6 0 -13Z")]),
        ("explosives", "tech", Pointed, [Fill(SvgPaths.Circle(-1, 3, 8.4f)), Line("M1 -4L4 -9", 3.4f), Fill(SvgPaths.Star(5, -10, 4.4f))]),
        ("mechanical", "tech", Round, [Fill(SvgPaths.Gear(0, 0, 13, 8)), Erase(SvgPaths.Circle(0, 0, 4.4f))]),
        ("time", "tech", Square, [Fill("M-9 -12H9V-8L2 0L9 8V12H-9V8L-2 0L-9 -8Z")]),
        ("unaligned", "none", Round, [Shape.OfIcon("hand", 0, 0, 24)]),
        ("any", "none", Scalloped, [Fill(SvgPaths.Star(0, 0, 13))]),
    ];

    public static IEnumerable<SpriteRecipe> All()
    {
        foreach (var (element, order, cut, sign) in Elements)
            yield return Gem(element, cut, order, null, sign);

        // A combo may ask for any element of an order, or of either of two.
        var orders = Orders.All.Where(order => order.Key != "none").ToList();
        // Each pair is made once, with the order that comes first in Orders.All first in its name.
        // Six orders, for example, give 6 single gems and 15 pairs. Code that asks for a pair has
        // to use the same sequence, since the reversed name has no sprite.
        for (var i = 0; i < orders.Count; i++)
        {
            var (one, (_, icon)) = orders[i];
            yield return Gem(one, Scalloped, one, null, [Shape.OfIcon(icon, 0, 0, 25)]);
            // For the last order the slice starts at the end of the list and is empty, so no pair
            // is made.
            foreach (var (other, (_, otherIcon)) in orders[(i + 1)..])
                yield return Gem(
                    $"{one}-{other}",
                    Scalloped,
                    one,
                    other,
                    [Shape.OfIcon(icon, 0, -7.5f, 15), Shape.OfIcon(otherIcon, 0, 7.5f, 15)]
                );
        }
    }

    /// <summary>The order of an element, or "none" for a name that is not an element.</summary>
    public static string OrderOf(string element) => Elements.FirstOrDefault(entry => entry.Element == element).Order ?? "none";

    /// <summary>
    /// A null lowerOrder gives a gem of one colour. Otherwise the second order supplies a second
    /// ramp, and the caller is expected to put that order's icon in the lower half of the sign.
    /// </summary>
    private static SpriteRecipe Gem(string name, string cut, string order, string? lowerOrder, Shape[] sign)
    {
        var outline = Shape.OfPath(cut, Centre, Centre);
        var enamel = Enamel with
        {
            Ramp = Orders.EnamelOf(order),
            SecondRamp = lowerOrder is null ? null : Orders.EnamelOf(lowerOrder),
            SecondFrom = [0.48f, 0.52f],
            Swell = 0.5f,
            Flatness = 1.1f,
            Gloss = 0.08f,
            Shadow = 0.9f,
            ShadowSize = 1.2f,
            Gain = 0.56f,
        };
        // Adds the centre to each shape's own offset instead of replacing it, so the two icons of
        // a pair at -7.5 and 7.5 land at 12.5 and 27.5. The with expression makes copies, which
        // leaves the shapes in the static table unmoved.
        Shape[] centred = [.. sign.Select(shape => shape.MovedRight(Centre) with { Y = shape.Y + Centre })];
        // The metal edge is stroked along the same outline as the enamel and goes last, so it
        // covers the seam.
        return new(
            $"gem-{name}",
            40,
            40,
            picture =>
                picture
                    .Lay(enamel, outline)
                    .Lay(BrightIvory, centred)
                    .Lay(Metal with { Depth = 4, ShadowSize = 0.6f }, outline with { Stroke = 2 }),
            4
        );
    }

    private static Shape Fill(string path) => Shape.OfPath(path);

    private static Shape Line(string path, float width) => Shape.OfLine(path, width);

    private static Shape Erase(string path) => new() { Path = path, Erase = true };
}
