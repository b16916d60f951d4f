/*
 * Builds the recipes for effect sprites in three groups, which All joins into one list. Lights
 * evaluates formulas of position, apart from smoke and bolts, which paint the picture themselves.
 * Strokes stencils flat shapes and puts a blurred halo round them. Fragments lays lit, solid
 * bodies or flat facets. The recipes hold delegates, so listing them draws nothing. The formulas
 * share the small helpers at the end, and several count on Field to clamp sums above 1.
 */
namespace Art;

/// <summary>
/// Particles and other parts of effects. All are white or grey, so that an effect tints them. Those with a direction fly to
/// the right; flames and drops stand upright.
/// </summary>
public static class EffectSprites
{
    private const int Variants = 3;

    /// <summary>Bright enough to stay white after <see cref="Finish.CutOut"/>.</summary>
    private static readonly Colour Light = Colour.White * 4;

    /// <summary>
    /// Rock, gears, leaves and the other solid fragments start from this body and override a few
    /// values, so a change here reaches them all.
    /// </summary>
    private static readonly Body Solid = Carving.Ivory with { Ramp = Metals.Grey, Gain = 1.25f, Depth = 8, Swell = 0.4f, Shadow = 0.5f };

    /// <summary>Icons that glow: the signs of elements and of what happened.</summary>
    private static readonly (string Name, string Icon)[] GlowingIcons =
    [
        ("skull", "death-skull"),
        ("bat", "evil-bat"),
        ("paw", "paw"),
        ("hourglass", "hourglass"),
        ("heart", "hearts"),
    ];

    /// <summary>
    /// The collection expression runs all three iterators at once, so the caller gets a finished
    /// list.
    /// </summary>
    public static IEnumerable<SpriteRecipe> All() => [.. Lights(), .. Strokes(), .. Fragments()];

    private static IEnumerable<SpriteRecipe> Lights()
    {
        for (var i = 1; i <= Variants; i++)
        {
            // Declared inside the loop so that each lambda captures its own value; they would all
            // share i. The seeds are 22, 33 and 44, and Flame also uses seed + 1, so steps of 11
            // keep the variants apart.
            var seed = i * 11 + 11;
            yield return Field($"flame-{i}", 64, 96, (x, y) => Flame(x, y, seed));
            yield return new($"fx-smoke-{i}", 96, 96, picture => Smoke(picture, seed), 2);
            // Lightning takes only the picture, so the seed travels on the recipe instead of in a
            // lambda.
            yield return new($"fx-bolt-{i}", 256, 96, Lightning, 2) { Seed = seed };
        }
        // The sum is 1.6 at the centre and still about 1 at radius 0.2, so clamping leaves a small
        // solid core with a soft edge.
        yield return Field("dot", 32, 32, (x, y) => Bell(Hypot(x, y), 0.3f) * 1.2f + Falloff(x, y) * 0.4f);
        yield return Field("spark", 64, 64, (x, y) => Glint(x, y) + Bell(Hypot(x, y), 0.16f) + Falloff(x, y) * 0.35f);
        // The second glint is turned by 45 degrees. Its factor 1.2 on x + y makes it about 1.7
        // times smaller, so the diagonal rays end near radius 0.64.
        yield return Field("star", 96, 96, (x, y) => Glint(x, y) + Glint((x + y) * 1.2f, (x - y) * 1.2f) * 0.7f + Falloff(x, y) * 0.8f);
        yield return Field("streak", 64, 16, (x, y) => Bell(y, 0.32f) * Smooth(-1, 0.6f, x) * Smooth(1, 0.7f, x) * 1.3f);
        yield return Field("ring", 128, 128, (x, y) => Bell(Hypot(x, y) - 0.8f, 0.022f) + Bell(Hypot(x, y) - 0.8f, 0.085f) * 0.45f);
        yield return Field("shockwave", 192, 192, Shockwave);
        yield return Field("burst", 160, 160, Burst);
        yield return Field("swirl", 128, 128, Swirl);
        // The divisor is the half-width of the cone, from 0.06 at the left edge to 0.86 at the
        // right. It must stay above zero over the whole range of x.
        yield return Field("ray", 256, 64, (x, y) => Bell(y / (x * 0.4f + 0.46f), 0.5f) * Smooth(1, -0.9f, x) * Smooth(-1, -0.92f, x));
        // Opacity ignores x, so copies laid end to end join without a seam.
        yield return Field("beam", 64, 48, (_, y) => Bell(y, 0.14f) + Bell(y, 0.45f) * 0.5f);
        yield return Field("trail", 256, 48, Trail);
        yield return Field("wisp", 96, 48, Trail);
        yield return Field("bubble", 48, 48, Bubble);
    }

    private static IEnumerable<SpriteRecipe> Strokes()
    {
        // This path is drawn around the origin, so it can be turned and scaled before it is
        // placed. The shield below uses canvas coordinates instead.
        const string slash = "M-70 30C-40 -30 30 -48 72 -14C30 -32 -30 -14 -70 30Z";
        const string shield = "M64 14L104 27V62C104 88 86 105 64 116C42 105 24 88 24 62V27Z";
        yield return Glowing("slash", 160, Shape.OfPath(slash, 80, 88));
        yield return Glowing(
            "claws",
            160,
            [.. Enumerable.Range(-1, 3).Select(i => Shape.OfPath(slash, 88 + i * 22, 86 + i * 12, -42, 0.78f))]
        );
        // The erasing disc sits 9 left and 3 up, which leaves a sickle about 11.5 units thick at
        // the lower right and nothing on the opposite side.
        yield return Glowing(
            "crescent",
            64,
            Shape.OfPath(SvgPaths.Circle(32, 32, 22)),
            Shape.OfPath(SvgPaths.Circle(23, 29, 20)) with
            {
                Erase = true,
            }
        );
        yield return Glowing(
            "sun",
            96,
            Shape.OfPath(SvgPaths.Star(48, 48, 40, 0.5f, 12)),
            Shape.OfLine(SvgPaths.Circle(48, 48, 18), 3) with
            {
                Erase = true,
            }
        );
        yield return Glowing("plus", 48, Shape.OfLine("M24 11V37M11 24H37", 8));
        // Scaling by 0.8 works from the origin, so the offsets bring the inner outline back to the
        // centre (64, 65): 64 * 0.2 = 12.8 and 65 * 0.2 = 13.
        yield return Glowing(
            "shield",
            128,
            Shape.OfLine(shield, 4),
            Shape.OfPath(shield, 12.8f, 13, 0, 0.8f) with
            {
                Stroke = 1.6f,
            },
            Shape.OfPath(SvgPaths.Star(64, 62, 24))
        );
        yield return Glowing(
            "gust",
            128,
            Shape.OfLine(
                "M12 54H84C106 54 106 26 88 28C78 29 78 40 86 41M24 68H104C120 68 120 92 104 90M14 82H68C86 82 86 104 72 102",
                3.2f
            )
        );
        // Seven drops fan out from -57 to 57 degrees. Their scales from the middle outwards are
        // 1.16, 0.84, 0.92 and 0.6. The test i & 1 gives 1 for negative odd numbers too, where i %
        // 2 would give -1 and break the symmetry.
        yield return Glowing(
            "splash",
            128,
            [
                .. Enumerable
                    .Range(-3, 7)
                    .Select(i =>
                        Shape.OfPath("M0 -14L-6 -66A7 8 0 1 1 6 -66Z", 64, 112, i * 19, 1.16f - Math.Abs(i) * 0.12f - (i & 1) * 0.2f)
                    ),
            ]
        );
        // The term i * i % 5 * 5 adds 0, 5, 20, 20, 5, 0 and 5 degrees, so the gaps between cracks
        // vary from 36 to 66 degrees. The scales cycle through 1, 0.84 and 0.68.
        yield return Glowing(
            "cracks",
            160,
            [
                .. Enumerable
                    .Range(0, 7)
                    .Select(i =>
                        Shape.OfPath(
                            "M0 -3L18 -7L30 1L46 -6L70 0L46 -3L31 5L42 19L27 6L17 -1L0 3Z",
                            80,
                            80,
                            i * 51 + i * i % 5 * 5,
                            1 - i % 3 * 0.16f
                        )
                    ),
            ]
        );
        // Marks stand every 10 degrees. Each third one is a diamond that spans the gap between the
        // circles, from 64 to 82, so radii and mark paths must change together.
        yield return Glowing(
            "dial",
            192,
            [
                Shape.OfLine(SvgPaths.Circle(96, 96, 82), 2.4f),
                Shape.OfLine(SvgPaths.Circle(96, 96, 64), 1),
                .. Enumerable
                    .Range(0, 36)
                    .Select(i => Shape.OfPath(i % 3 == 0 ? "M64 0L73 -3L82 0L73 3Z" : "M76 -0.6H82V0.6H76Z", 96, 96, i * 10)),
            ]
        );
        yield return Glowing(
            "sigil",
            192,
            Shape.OfLine(SvgPaths.Circle(96, 96, 84), 2.4f),
            Shape.OfLine(SvgPaths.Circle(96, 96, 77) + SvgPaths.Circle(96, 96, 36), 1),
            Shape.OfLine(SvgPaths.Star(96, 96, 77, 0.47f, 8), 1.6f)
        );
        foreach (var (name, icon) in GlowingIcons)
            yield return Glowing(name, 64, Shape.OfIcon(icon, 32, 32, 48));
    }

    private static IEnumerable<SpriteRecipe> Fragments()
    {
        var rock = Solid with { Surface = "stone", Gain = 0.9f, Bump = 0.7f };
        var leaf = Shape.OfPath(SvgPaths.Leaf(42, 17), 4, 24);
        // The veins are in canvas coordinates while the leaf is placed at (4, 24), so moving the
        // leaf means moving them as well.
        var veins = Shape.OfLine("M6 24H38M13 24L20 17M13 24L20 31M23 24L29 18M23 24L29 30", 0.9f) with { Erase = true };
        yield return Fragment("leaf", Solid with { Close = 1, Gap = "#909090" }, leaf, veins);
        yield return Fragment("petal", Solid, Shape.OfPath("M5 24C14 8 36 6 43 18L38 24L43 30C36 42 14 40 5 24Z"));
        yield return Fragment("feather", Solid with { Close = 1, Gap = "#909090" }, Shape.OfIcon("feather", 24, 24, 44));
        yield return Fragment(
            "drop",
            Solid with
            {
                Swell = 0.9f,
                Relief = 0,
                Gloss = 1,
            },
            Shape.OfPath("M24 4C27 14 36 22 36 31A12 12 0 0 1 12 31C12 22 21 14 24 4Z")
        );
        yield return Fragment("thorn", Solid, Shape.OfPath("M4 15C16 22 30 23 45 22C30 29 16 31 4 34C8 28 8 21 4 15Z"));
        // The four facets share the corner (15, 23). Move a shared corner in every facet that has
        // it, or a gap opens.
        yield return Shard(
            "shard-1",
            ("M3 25L14 16L15 23Z", 1),
            ("M14 16L45 23H15Z", 0.85f),
            ("M15 23H45L16 32Z", 0.45f),
            ("M3 25L15 23L16 32Z", 0.62f)
        );
        // The points 13.4 and 13.7 lie on the slanted edge from (13, 15) to (14, 34), at heights
        // 22 and 28, so the facets meet there.
        yield return Shard(
            "shard-2",
            ("M4 26L13 15L14 34Z", 0.7f),
            ("M13 15H33V22H13.4Z", 1),
            ("M13.4 22H33V28H13.7Z", 0.62f),
            ("M13.7 28H33V32L14 34Z", 0.4f),
            ("M33 15L45 23L33 32Z", 0.82f)
        );
        yield return Fragment("rock-1", rock, Shape.OfPath("M6 22L15 8L33 7L43 21L37 38L17 41Z"));
        yield return Fragment("rock-2", rock, Shape.OfPath("M5 31L13 14L29 9L43 26L30 38Z"));
        foreach (var (name, teeth) in new[] { ("gear-1", 8), ("gear-2", 12) })
            yield return Fragment(
                name,
                Solid with
                {
                    Metal = true,
                    Swell = 0,
                    Depth = 4,
                },
                Shape.OfPath(SvgPaths.Gear(24, 24, 21, teeth)),
                Shape.OfPath(SvgPaths.Circle(24, 24, teeth * 0.8f)) with
                {
                    Erase = true,
                }
            );
    }

    /// <summary>Light whose opacity is a formula of x and y, both from -1 to 1.</summary>
    private static SpriteRecipe Field(string name, float width, float height, Func<Wide, Wide, Wide> opacity) =>
        new(
            $"fx-{name}",
            width,
            height,
            picture =>
                picture.Red.ForEach((at, u, v) => picture.Block(at, Light, Clamp(opacity(u * (2 / width) - 1f, v * (2 / height) - 1f)))),
            2
        );

    private static SpriteRecipe Glowing(string name, float size, params Shape[] shapes) =>
        new($"fx-{name}", size, size, picture => AddGlow(picture, picture.Stencil(shapes), 2.6f), 2);

    private static SpriteRecipe Fragment(string name, Body body, params Shape[] shapes) =>
        new($"fx-{name}", 48, 48, picture => picture.Lay(body, shapes));

    private static SpriteRecipe Shard(string name, params (string Outline, float Brightness)[] facets) =>
        new(
            $"fx-{name}",
            48,
            48,
            picture => Array.ForEach(facets, facet => picture.Facet(Metals.Grey, Shape.OfPath(facet.Outline), facet.Brightness))
        );

    /// <summary>
    /// Adds half the halo and half its power of 1.5 to the core, so faint glow drops off quickly: a
    /// halo of 0.25 adds about 0.19, a halo of 1 adds 1. Max keeps a blur result just below zero
    /// out of the square root.
    /// </summary>
    private static void AddGlow(Picture picture, Plane core, float reach)
    {
        var halo = core.Blurred(reach * picture.Unit);
        core.ForEach(at =>
            picture.Block(
                at,
                Light,
                Clamp(core.Read(at) + Sqrt(Max(halo.Read(at), Wide.Zero)) * halo.Read(at) * 0.5f + halo.Read(at) * 0.5f)
            )
        );
    }

    private static void Lightning(Picture picture)
    {
        // Lines only add light. The light that arrived becomes the opacity, and fades before branches reach the edge.
        new Bolt
        {
            From = [4, 48],
            To = [252, 48],
            Width = 3.6f,
            Power = 0.7f,
            Halo = 5,
        }.Draw(picture);
        picture.Red.ForEach(
            (at, u, v) =>
            {
                // Full opacity holds within 36 units of the middle row and reaches zero at 48, the
                // top and bottom edges. The light must be read before the next line overwrites it.
                var opacity = Clamp(picture.Red.Read(at)) * Smooth(48, 36, Abs(v - 48f)) * Smooth(256, 244, u);
                picture.Set(at, Colour.Black);
                picture.Block(at, Light, opacity);
            }
        );
    }

    private static void Smoke(Picture picture, int seed) =>
        picture.Red.ForEach(
            (at, u, v) =>
            {
                Wide x = u * (1 / 48f) - 1f,
                    y = v * (1 / 48f) - 1f;
                var billow = Noise.Clouds(x * 2.2f + 9f, y * 2.2f + 9f, 4, seed);
                // The second sample lies a little to the upper left. Where smoke is thinner there,
                // the difference is positive and the spot is brightened, as if lit from that side.
                var lit = billow - Noise.Clouds(x * 2.2f + 8.85f, y * 2.2f + 8.8f, 4, seed);
                // Dense billows push the edge outwards: at 0.7 it would end at radius 1.03. The
                // second factor therefore forces zero at 1, inside the canvas.
                var opacity = Smooth(0.85f, 0.25f, Hypot(x, y) + (0.5f - billow) * 0.9f) * Smooth(1, 0.8f, Hypot(x, y));
                picture.Block(at, (WideColour)Colour.White * Max(0.7f + lit * 2.6f - (x + y) * 0.35f, Same(0.12f)), opacity * 0.92f);
            }
        );

    private static Wide Flame(Wide x, Wide y, int seed)
    {
        // Runs from 0 at y = 0.55, near the base, to 1 at y = -0.95, so sway, ruffles and
        // narrowing all grow towards the tip.
        var height = Clamp((0.55f - y) * (1 / 1.5f));
        x += (Noise.Clouds(x * 1.2f + 5f, y * 1.7f + 5f, 2, seed) - 0.5f) * height * 1.5f;
        var tongues = (Noise.Clouds(x * 4.5f + 9f, y * 1.3f + 9f, 3, seed + 1) - 0.5f) * (height * 1.9f + 0.15f);
        // Measured from (0, 0.5) with different vertical scales. Without tongues, distance 1 falls
        // at y = -0.89 above but 0.93 below, which gives a tall tip over a round base.
        var distance = Hypot(x * (1.3f + height * 1.1f), Pick(y > 0.5f, (y - 0.5f) * 2.3f, (y - 0.5f) * 0.72f)) + tongues;
        return (Smooth(1, 0.82f, distance) * 0.5f + Smooth(0.85f, 0.25f, distance) * 0.55f)
            * Smooth(-1, -0.8f, y)
            * Smooth(1, 0.75f, Abs(x));
    }

    private static Wide Shockwave(Wide x, Wide y)
    {
        var radius = Hypot(x, y);
        return Smooth(0.93f, 0.9f, radius) * Power(Smooth(0.35f, 0.92f, radius), 3) * (Spokes(x, y, 7) * 0.9f + 0.5f);
    }

    private static Wide Burst(Wide x, Wide y)
    {
        // The floor of 0.22 keeps the division below finite and leaves a core between rays; Min
        // stops rays at radius 1.
        var reach = Power(Spokes(x, y, 5), 2) * 1.3f + 0.22f;
        return Power(Clamp(1f - Hypot(x, y) / Min(reach, Wide.One)), 0.8f) * 1.5f + Falloff(x, y) * 0.5f;
    }

    private static Wide Swirl(Wide x, Wide y)
    {
        // The small addend avoids dividing by zero at the centre.
        var radius = Hypot(x, y) + 1e-4f;
        var twist = radius * 4.5f;
        var cos = (x * Cos(twist) + y * Sin(twist)) / radius;
        // cos 3a, for three arms.
        var arms = cos * (cos * cos * 4f - 3f) * 0.5f + 0.5f;
        return Power(arms, 3) * Smooth(1, 0.45f, radius) * Smooth(0, 0.25f, radius) + Bell(radius, 0.16f);
    }

    private static Wide Trail(Wide x, Wide y)
    {
        var along = Clamp((x + 1f) * (1 / 1.75f));
        var strands = Noise.Clouds(x * 1.6f + 5f, y * 6f + 9f, 3, 4);
        // The divisor widens the tail from 0.2 at the left to 1 near the head and never reaches
        // zero.
        var tail = Bell(y / (along * 0.8f + 0.2f), 0.42f) * along * (strands * 1.3f + 0.15f + Power(along, 6) * 0.6f);
        // The y term rounds the head: it ends at x = 1 on the axis but at 0.5 along the top and
        // bottom edges.
        return tail * Smooth(1, 0.72f, x + y * y * 0.5f);
    }

    private static Wide Bubble(Wide x, Wide y)
    {
        var radius = Hypot(x, y);
        return Smooth(0.9f, 0.85f, radius) * (Power(radius * 1.14f, 6) * 0.8f + 0.12f) + Bell(Hypot(x + 0.34f, y + 0.38f), 0.15f);
    }

    /// <summary>Noise that depends only on the direction from the centre.</summary>
    private static Wide Spokes(Wide x, Wide y, float density)
    {
        // Scaling puts each point on a circle of radius density in noise space, so a whole ray
        // reads one value and the pattern closes without a seam. A larger density gives more
        // spokes.
        var scale = density / (Hypot(x, y) + 1e-4f);
        return Noise.Clouds(x * scale + 20f, y * scale + 20f, 2, 3);
    }

    private static Wide Glint(Wide x, Wide y) => Power(Clamp(1f - Sqrt(Abs(x)) - Sqrt(Abs(y)) + 0.04f), 1.2f) * 4f;

    /// <summary>
    /// A Gaussian: 1 at distance 0 and about 0.37 at a distance of one width, on either side.
    /// </summary>
    private static Wide Bell(Wide distance, float width) => Exp(distance * distance * (-1 / (width * width)));

    private static Wide Falloff(Wide x, Wide y) => Power(Clamp(1f - Hypot(x, y)), 2.4f);
}
