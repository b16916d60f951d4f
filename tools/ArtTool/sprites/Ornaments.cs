/*
 * Builds the recipes for the gilt frames, markers, wreaths and badges of the interface, and draws
 * them. All hands out recipes that hold a drawing method or lambda, which runs once
 * SpriteRecipe.Paint passes it a fresh Picture. The drawing methods lay shapes from back to front,
 * so the order of their calls decides what covers what. Their coordinates are units of the sprite,
 * and centres such as 80, 120 or 140 are half the sizes given in All, so a size and its drawing
 * have to change together. Laurel, Sword and Crown take a position and size instead and can be
 * placed in other pictures.
 */
using SkiaSharp;
using static Art.Carving;

namespace Art;

/// <summary>Frames, wreaths and other gilt work that marks what matters on a screen.</summary>
public static class Ornaments
{
    private const string Dusk = "#06030F #170C30 #3C2458 #8C6490 #FFD8C0";

    private static readonly Body Ruby = Enamel with
    {
        Ramp = Metals.Blood,
        Swell = 0.9f,
        Gain = 0.9f,
        Gloss = 0.7f,
        Shadow = 0.8f,
        ShadowSize = 0.6f,
    };

    /// <summary>Without light and shade across the whole, which would show as steps where a sprite is sliced.</summary>
    private static readonly Body EvenGilt = Gilt with { Side = 0, Fall = 0, Mottle = 0 };

    /// <summary>
    /// The name becomes the end of a wreath's sprite name, and the ramp colours both its leaves and
    /// its ring.
    /// </summary>
    private static readonly (string Name, string Ramp)[] Tiers =
    [
        ("bronze", "#180606 #4C1E0E #9C5028 #DC9060 #FFE0C8"),
        ("silver", "#0A0C12 #2C3440 #7C8898 #C4D0DC #FFFFFF"),
        ("gold", Metals.Gold),
    ];

    public static IEnumerable<SpriteRecipe> All()
    {
        // Border keeps 56 units at each edge and leaves 160 - 2 * 56 = 48 in the middle to
        // stretch. The corner leaves of Frame start at 17 and are 34 long, so they end near 51 and
        // stay within the part that keeps its shape.
        yield return new("frame", 160, 160, Frame, 2) { Border = [56, 56, 56, 56] };
        yield return new("viewfinder", 160, 160, Viewfinder, 2) { Border = [64, 64, 64, 64] };
        yield return new("crest", 240, 64, Crest);
        yield return new("laurel", 460, 400, picture => Laurel(picture, 230, 200, 158, 72, Gilt), 2);
        yield return new("medallion", 280, 280, Medallion, 2);
        yield return new("plinth", 300, 96, Plinth, 4);
        yield return new("pointer", 90, 120, Pointer, 2);
        yield return new("marker", 64, 64, picture => CutStone(picture, Metals.Grey, 30), 2);
        yield return new("marker-empty", 64, 64, Socket);
        yield return new("marker-win", 64, 64, picture => Marker(picture, Orders.All["nature"].Ramp, "M22 33L29 40L42 25"));
        yield return new("marker-loss", 64, 64, picture => Marker(picture, Metals.Blood, "M24 24L40 40M40 24L24 40"));
        yield return new("rays", 256, 256, Rays, 2);
        yield return new("vip", 160, 160, Vip);
        var pouch = Cloth with
        {
            Ramp = Orders.All["astral"].Ramp,
            SecondRamp = Metals.Opal,
            SmallPieces = 0.3f,
            SurfaceScale = 0.6f,
            Bump = 1,
            Swell = 0.55f,
            Close = 2,
            Holes = 260,
            Rim = 0.6f,
            Gap = "#6c5c7c",
        };
        yield return new("dust-pouch", 120, 120, picture => picture.Lay(pouch, Shape.OfIcon("powder-bag", 60, 62, 106)), 4);
        // Three tiers times three categories give nine sprites, such as "wreath-play-gold". The
        // loop variables are new in each round, so each lambda keeps its own ramp and leaves
        // although it runs later.
        foreach (var (tier, ramp) in Tiers)
        foreach (var (category, leaves) in WreathLeaves())
            yield return new($"wreath-{category}-{tier}", 60, 100, picture => Wreath(picture, ramp, leaves), 4);
    }

    /// <summary>Two branches around a centre. <paramref name="size"/> is the length of the largest leaf.</summary>
    public static void Laurel(Picture picture, float x, float y, float radius, float size, Body metal)
    {
        const int pairs = 11;
        var gilt = metal with { Depth = size * 0.09f, Swell = 0.1f, ShadowSize = size * 0.035f };
        var from = SvgPaths.OnCircle(x, y, radius, -46);
        var to = SvgPaths.OnCircle(x, y, radius, 85);
        // Invariant formatting matters because a decimal comma would be read as a separator
        // between two numbers of the path. The arc runs 131 degrees, from -46 at the upper right
        // to 85 near the bottom, hence the flags for the short way round with rising angle.
        var stem = FormattableString.Invariant($"M{from.X} {from.Y}A{radius} {radius} 0 0 1 {to.X} {to.Y}");
        picture.Lay(gilt, Shape.OfLine(stem, size * 0.055f) with { Mirror = x });
        // Runs from the tip at 70 - 10 * 11.4 = -44 degrees down to 70, so that the points of
        // lower leaves cover the roots of those above. The tip gets a single leaf, the other
        // places a pair spread to both sides of the stem.
        for (var i = pairs - 1; i >= 0; i--)
        {
            var angle = 70 - i * 11.4f;
            var root = SvgPaths.OnCircle(x, y, radius, angle);
            (float Turn, float Scale)[] leaves = i == pairs - 1 ? [(-5, 1)] : [(32, 1), (-32, 0.84f)];
            List<Shape> shapes = [];
            foreach (var (turn, scale) in leaves)
            {
                // Leaves shrink by 3% per step towards the tip. With size 72 the lowest pair is 72
                // and 60.5 long, and the single leaf at the tip 50.4.
                var length = size * (1 - i * 0.03f) * scale;
                var leaf = Shape.OfPath(SvgPaths.Leaf(length, length * 0.23f), root.X, root.Y, angle - 90 + turn) with { Mirror = x };
                shapes.Add(leaf);
                // A narrow, shorter leaf in the same place is erased from the first, which cuts
                // the midrib. It must follow its leaf in the list.
                shapes.Add(leaf with { Path = SvgPaths.Leaf(length * 0.84f, size * 0.011f), Erase = true });
            }
            picture.Lay(gilt with { Close = size * 0.03f, Holes = 200, Gap = "#d8bc98", Relief = 0.3f, Swell = 0.75f }, [.. shapes]);
        }
    }

    /// <summary>A sword 250 units long at scale 1, pointing up before it is turned.</summary>
    public static void Sword(Picture picture, float x, float y, float turn, float scale)
    {
        // The guard and pommel are laid last to hide the joints: the guard covers the foot of the
        // blade at 62 and the top of the grip at 66, the pommel the grip's end at 106.
        var metal = Gilt with { Shadow = 0.8f, ShadowSize = 3 };
        picture
            .Lay(metal with { Ramp = "steel", Depth = 22, Gain = 1.1f }, Part("M0 -118L13 -96L11 62H-11L-13 -96Z"))
            .Lay(metal with { Ramp = "steel", Gain = 0.4f, Shadow = 0 }, Part("M0 -86L2.4 -78V58H-2.4V-78Z"))
            .Lay(Ruby with { Surface = "scale", SurfaceScale = 0.7f }, Part("M-6 66H6V106H-6Z"))
            .Lay(
                metal with
                {
                    Swell = 0.4f,
                },
                Part("M-31 55L-10 60L0 52L10 60L31 55L35 64L31 73L10 69L0 77L-10 69L-31 73L-35 64Z"),
                Part(SvgPaths.Circle(0, 112, 10))
            );

        Shape Part(string path) => Shape.OfPath(path, x, y, turn, scale);
    }

    /// <summary>A crown 84 units wide at scale 1, standing on <paramref name="y"/>.</summary>
    public static void Crown(Picture picture, float x, float y, float scale)
    {
        // The band is a thick stroke along the base that hides the lower edge of the points, so it
        // comes after them, and the jewels come last. The highest ball tops out at 59.5 units
        // above y at scale 1.
        var gilt = Gilt with { Swell = 0.35f, Depth = 8, ShadowSize = 3 };
        picture
            .Lay(
                gilt,
                Part("M-32 0L-42 -40L-20 -22L0 -52L20 -22L42 -40L32 0Q0 -8 -32 0Z"),
                Part(SvgPaths.Circle(-42, -42, 5) + SvgPaths.Circle(0, -54, 5.5f) + SvgPaths.Circle(42, -42, 5))
            )
            .Lay(gilt with { ShadowSize = 1.4f }, Part("M-33 -2Q0 -10 33 -2") with { Stroke = 7 })
            .Lay(Ruby, Part(SvgPaths.Star(0, -24, 10, 0.62f) + SvgPaths.Circle(-25, -16, 3.2f) + SvgPaths.Circle(25, -16, 3.2f)));

        Shape Part(string path) => Shape.OfPath(path, x, y, 0, scale);
    }

    private static void Frame(Picture picture)
    {
        // Ruby still has the shading across the sprite that EvenGilt leaves out, so Side and Fall
        // are set to 0 for the gems here as well.
        picture
            .Wire(EvenGilt with { Depth = 2, ShadowSize = 0.8f }, "M25 15H135L145 25V135L135 145H25L15 135V25Z", 1.3f)
            .Wire(EvenGilt with { Depth = 6, ShadowSize = 2.2f }, "M21 8H139L152 21V139L139 152H21L8 139V21Z", 5)
            .Lay(
                EvenGilt with
                {
                    Swell = 0.2f,
                },
                InCorners(
                    Shape.OfPath(SvgPaths.Leaf(34, 6.5f), 17, 13, 3.4f),
                    Shape.OfPath(SvgPaths.Leaf(34, 6.5f), 13, 17, 86.6f),
                    Shape.OfPath(SvgPaths.Leaf(21, 6), 17, 17, 45)
                )
            )
            .Lay(EvenGilt with { Swell = 0.3f }, InCorners(Shape.OfPath(SvgPaths.Star(15, 15, 12, 0.7f))))
            .Lay(Ruby with { Side = 0, Fall = 0 }, InCorners(Shape.OfPath(SvgPaths.Star(15, 15, 7, 0.7f))));
    }

    /// <summary>
    /// The brackets end at 60, inside the border of 64, so the part that stretches stays empty.
    /// </summary>
    private static void Viewfinder(Picture picture) =>
        picture
            .Lay(EvenGilt with { ShadowSize = 2.4f }, InCorners(Shape.OfPath("M60 10L48 14H22Q14 14 14 22V48L10 60L6 48V22Q6 6 22 6H48Z")))
            .Lay(EvenGilt with { Depth = 2 }, InCorners(Shape.OfLine("M40 20H26Q20 20 20 26V40", 1.4f)));

    /// <summary>Repeats shapes from the top left corner of a sprite of 160 units in the other three.</summary>
    private static Action<SKCanvas, SKPaint> InCorners(params Shape[] shapes) =>
        (canvas, paint) =>
        {
            // Mirror = 80 covers left and right, the flip top and bottom: a point at (17, 13) also
            // appears at (143, 13), (17, 147) and (143, 147). Scale multiplies onto the canvas's
            // current matrix, so 1 has to come before -1; the other way round, both passes would
            // land in the lower half.
            foreach (var flip in new[] { 1, -1 })
            {
                canvas.Scale(1, flip, 80, 80);
                foreach (var shape in shapes)
                    (shape with { Mirror = 80 }).Fill(canvas, paint, Icons.None);
            }
        };

    private static void Crest(Picture picture)
    {
        // The longest, flattest leaf lies at the back and reaches 182 + 52 = 234 of 240 units;
        // shorter, steeper ones follow on top. Each has a smaller companion turned the other way,
        // by 21 degrees for a turn of -39. The disc is laid afterwards and hides the innermost
        // roots.
        foreach (var (x, turn, length) in new[] { (182, -3.4f, 52), (164, -14, 46), (148, -24, 44), (134, -39, 38) })
        {
            var leaf = Shape.OfPath(SvgPaths.Leaf(length, length * 0.17f), x, 36, turn) with { Mirror = 120 };
            picture.Lay(Gilt with { Swell = 0.25f }, leaf, leaf with { Y = 37, Turn = -turn * 0.55f, Scale = 0.7f });
        }
        picture.Lay(Lacquer with { Swell = 0.6f, Gloss = 0.5f }, SvgPaths.Circle(120, 34, 24)).Lay(Gilt, SvgPaths.Ring(120, 34, 26, 22));
    }

    private static void Medallion(Picture picture)
    {
        // The studs are outlined 124 units from the origin and then turned about the centre in
        // steps of 10 degrees. Every ninth is a star, which puts four of them at 0, 90, 180 and
        // 270 degrees. 124 is the middle of both the gilt ring and the dark groove.
        var studs = Enumerable
            .Range(0, 36)
            .Select(i => Shape.OfPath(i % 9 == 0 ? SvgPaths.Star(124, 0, 14, 0.5f) : SvgPaths.Circle(124, 0, 1.9f), 140, 140, i * 10));
        picture
            .Lay(Gilt with { Depth = 8, ShadowSize = 3 }, SvgPaths.Ring(140, 140, 132, 116))
            .Lay(Lacquer with { Ramp = "night", Shadow = 0.5f, ShadowSize = 0.5f }, SvgPaths.Ring(140, 140, 127.5f, 120.5f))
            .Lay(Gilt with { Depth = 3, ShadowSize = 0.6f }, [.. studs]);
    }

    private static void Plinth(Picture picture)
    {
        var stone = Cloth with
        {
            Ramp = Dusk,
            Surface = "stone",
            SurfaceScale = 0.8f,
            Bump = 0.5f,
            Relief = 0.8f,
            Depth = 8,
            Rim = 0.5f,
            Gain = 0.5f,
        };
        // Each step is a drum made of a lower ellipse, a rectangle as wide as the ellipse and, for
        // the bottom step, an upper ellipse. They are laid from the bottom up, and the brighter
        // hammered ellipse closes the upper step as its top face.
        picture
            .Lay(
                stone,
                Shape.OfPath(SvgPaths.Ellipse(150, 58, 140, 28)),
                Shape.OfPath("M10 46H290V58H10Z"),
                Shape.OfPath(SvgPaths.Ellipse(150, 46, 140, 28))
            )
            .Wire(Gilt, SvgPaths.Ellipse(150, 46, 139, 27), 2)
            .Lay(stone, Shape.OfPath(SvgPaths.Ellipse(150, 42, 112, 21)), Shape.OfPath("M38 28H262V42H38Z"))
            .Lay(stone with { Surface = "hammered", Gain = 0.95f, Shadow = 0 }, SvgPaths.Ellipse(150, 28, 112, 21))
            .Wire(Gilt, SvgPaths.Ellipse(150, 28, 111, 20.5f), 2.4f)
            .Wire(Gilt, SvgPaths.Ellipse(150, 28, 90, 15), 0.9f);
    }

    private static void Pointer(Picture picture) =>
        picture
            .Lay(Gilt with { Depth = 7, ShadowSize = 2.4f }, "M45 6L84 58L60 52L64 110L45 98L26 110L30 52L6 58Z")
            .Lay(Ivory with { Depth = 16, Shadow = 0.6f }, "M45 15L72 50L54.5 45.5L58 100L45 92L32 100L35.5 45.5L18 50Z");

    private static void Socket(Picture picture) =>
        picture.Lay(Lacquer, SvgPaths.Circle(32, 32, 27)).Lay(Gilt, SvgPaths.Ring(32, 32, 29, 25));

    /// <summary>
    /// The stone's radius of 25 equals the inner radius of the socket's ring, so the ring stays
    /// visible around it. The sign is wired last, over the facets.
    /// </summary>
    private static void Marker(Picture picture, Ramp colour, string sign)
    {
        Socket(picture);
        CutStone(picture, colour, 25);
        picture.Wire(Ivory with { Gain = 1.3f }, sign, 5);
    }

    /// <summary>An eight-sided stone in the middle of a sprite of 64 units.</summary>
    private static void CutStone(Picture picture, Ramp colour, float radius)
    {
        var table = radius * 0.57f;
        for (var i = 0; i < 8; i++)
        {
            // Facet i is centred on (i + 1) * 45 degrees, so the cosine peaks at i = 4, the upper
            // left, and is lowest at i = 0, the lower right: 0.85 against 0.13. The alternating
            // 0.06 keeps neighbours apart; facets 3 and 5 come to about 0.865.
            var brightness = 0.55f + 0.36f * MathF.Cos((i - 4) * MathF.PI / 4) + (i % 2 == 1 ? 0.06f : -0.06f);
            Facet([Vertex(radius, i), Vertex(radius, i + 1), Vertex(table, i + 1), Vertex(table, i)], brightness);
        }
        Facet([.. Enumerable.Range(0, 8).Select(i => Vertex(table, i))], 0.6f);

        // The half step turns the octagon so that its sides, not its corners, face up, down, left
        // and right. Index 8 lands on vertex 0 again, which closes the last facet.
        static SKPoint Vertex(float radius, int i) => SvgPaths.OnCircle(32, 32, radius, (i + 0.5f) * 45);

        void Facet(SKPoint[] vertices, float brightness) => picture.Facet(colour, Shape.OfPath(SvgPaths.Polygon(vertices)), brightness);
    }

    private static void Rays(Picture picture) =>
        picture.Red.ForEach(
            (at, u, v) =>
            {
                Wide x = u * (1 / 128f) - 1f,
                    y = v * (1 / 128f) - 1f;
                // The small addend keeps the division below from dividing by zero at the centre.
                var distance = Hypot(x, y) + 1e-4f;
                Wide cos = x / distance,
                    sin = y / distance;
                // The noise is sampled by direction alone, so its value is constant along a ray,
                // and using cosine and sine instead of an angle avoids a seam where the angle
                // would wrap.
                var beams =
                    Noise.Value(cos * 7f + 20f, sin * 7f + 20f, 3) * (Noise.Value(cos * 21f + 50f, sin * 21f + 50f, 4) * 0.65f + 0.35f);
                // The 0.1 leaves a faint glow between the beams. The last factor falls from 1 at
                // the centre through about 0.31 halfway to 0 at distance 1, so the corners stay
                // empty.
                picture.Block(at, Colour.White * 4, Clamp((Smooth(0.16f, 0.75f, beams) * 1.7f + 0.1f) * Power(Clamp(1f - distance), 1.7f)));
            }
        );

    private static void Vip(Picture picture)
    {
        picture
            .Lay(
                Cloth with
                {
                    Ramp = Metals.Blood,
                    Bump = 0.6f,
                    Gain = 0.7f,
                },
                Shape.OfPath("M82 110L104 156L110 140L127 143L108 100Z") with
                {
                    Mirror = 80,
                }
            )
            .Lay(Gilt with { Depth = 10, ShadowSize = 3 }, SvgPaths.Star(80, 72, 66, 0.82f, 16))
            .Lay(Enamel with { Ramp = "violet", Gain = 0.55f, Shadow = 0.8f, ShadowSize = 1.4f }, SvgPaths.Circle(80, 72, 48))
            .Lay(Gilt, SvgPaths.Ring(80, 72, 50, 46.5f));
        // With its base at 94 and a scale of 0.82 the crown reaches up to about 45, which puts it
        // around the middle of the disc at 72.
        Crown(picture, 80, 94, 0.82f);
    }

    /// <summary>The left half of an achievement's frame: wings for play, a sun for the collection, laurel for progression.</summary>
    private static IEnumerable<(string Category, Shape[] Leaves)> WreathLeaves()
    {
        const string leaf = "M0 0Q-6.5 -9 0 -20Q6.5 -9 0 0Z";
        yield return ("play", [.. Enumerable.Range(0, 5).Select(i => Around(leaf, 128 + i * 19, 29, 102 + i * 3, 1 + i * 0.13f))]);
        yield return (
            "collection",
            [.. Enumerable.Range(0, 7).Select(i => Around("M-7 0L0 -16L7 0Z", 112.5f + i * 22.5f, 32, 90, i % 2 == 0 ? 0.7f : 1.05f))]
        );
        yield return (
            "progression",
            [
                .. Enumerable
                    .Range(0, 8)
                    .SelectMany(i => new[] { Around(leaf, 104 + i * 20, 35, 138, 0.95f), Around(leaf, 110 + i * 20, 37, 172, 0.7f) }),
            ]
        );

        // The outlines point up, so a tilt of 90 turns them straight out from the ring and a
        // larger one leans them towards its top. The centre at x = 60 is the sprite's right edge,
        // which leaves the left half. The largest wing leaf reaches at most 29 + 20 * 1.52 = 59.4
        // units from there and so stays inside.
        static Shape Around(string path, float angle, float radius, float tilt, float scale)
        {
            var root = SvgPaths.OnCircle(60, 48, radius, angle);
            return Shape.OfPath(path, root.X, root.Y, angle + tilt, scale);
        }
    }

    private static void Wreath(Picture picture, Ramp metal, Shape[] leaves)
    {
        // Leaves are laid one at a time, so each gets its own relief and shadow over the one
        // before. The ring comes last to cover their roots.
        foreach (var leaf in leaves)
            picture.Lay(Gilt with { Ramp = metal, Depth = 7, ShadowSize = 0.8f }, leaf);
        picture.Lay(Gilt with { Ramp = metal }, SvgPaths.Ring(60, 48, 36, 30.5f));
    }
}
