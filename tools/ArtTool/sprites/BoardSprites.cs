/*
 * Makes the recipes for the table, the hollows for cards, the fuse and the small action markers.
 * Three ways of painting are used: outlines laid or wired as metal, a Hollow cut from a stencil,
 * and colour worked out point by point through picture.Red.ForEach. Well and Nugget serve several
 * recipes through their parameters. Table depends on its order: ground, engraved arcs, border,
 * lamp light, then Finish, because the light multiplies whatever has been painted before it.
 */
using SkiaSharp;

namespace Art;

/// <summary>The table, and what lies on it besides cards.</summary>
public static class BoardSprites
{
    /// <summary>
    /// The table's border uses this as it is; the arcs take a copy with their own ramp and a lower
    /// opacity.
    /// </summary>
    private static readonly Body Inlay = Carving.Metal with { Flatness = 0.65f, Side = 0.12f, ShadowSize = 1.2f };

    public static IEnumerable<SpriteRecipe> All()
    {
        yield return new("table", 640, 360, Table, 3)
        {
            Opaque = true,
            Seed = 61,
            Scale = 2,
        };
        // Corners must fit inside the border to survive stretching. Here the hollow's corner ends
        // at 8 + 18 = 26, within 30; for the stand it ends at 4 + 14 = 18, within 22.
        yield return new("lane", 120, 120, picture => Well(picture, 60, 18, 2.2f, outer: true), 3) { Border = [30, 30, 30, 30] };
        yield return new("stand", 80, 80, picture => Well(picture, 40, 14, 1.8f, outer: false), 3) { Border = [22, 22, 22, 22] };
        yield return new(
            "fuse-track",
            60,
            18,
            picture =>
            {
                // The radius of 5 is half the height of 10, so the ends are full half circles.
                // They finish at 4 + 5 = 9, inside the side border of 14.
                var outline = SvgPaths.Box(4, 4, 52, 10, 5);
                new Hollow
                {
                    Coverage = picture.Stencil((canvas, paint) => Carving.Fill(canvas, paint, outline)),
                    Ramp = "#020104 #08060A #140E14 #2C2028 #60485A",
                    Gain = 0.25f,
                    Depth = 1.5f,
                }.Draw(picture);
                // Wired after the hollow is drawn, so the metal covers the hollow's edge.
                picture.Wire(Carving.Metal, outline, 1.6f);
            },
            4
        )
        {
            Border = [14, 7, 14, 7],
        };
        yield return new(
            "fuse-fire",
            40,
            12,
            picture =>
                picture.Red.ForEach(
                    (at, u, v) =>
                    {
                        // Hot above the middle, red at the lower edge, round at both ends.
                        var inside = Smooth(5, 4, Hypot(u - Clamp(u, 6, 34), v - 6f));
                        // Heat is 1 at v = 4.5 and falls by a seventh per unit. The visible strip
                        // runs from about v = 1 to 11, so heat is 0.5 at its top and about 0.07 at
                        // its bottom.
                        var heat = 1f - Abs(v - 4.5f) * (1 / 7f);
                        picture.Block(at, ((Ramp)"#D8480E #FF8A1C #FFB84A #FFF3B0").At(heat * 1.05f), inside);
                    }
                ),
            4
        )
        {
            // Between u = 6 and 34 the colour depends on v alone, so the part between the borders,
            // 8 to 32, can stretch without a visible change.
            Border = [8, 0, 8, 0],
        };
        yield return new(
            "fuse-spark",
            64,
            64,
            picture =>
                picture.Red.ForEach(
                    (at, u, v) =>
                    {
                        // Distance reaches 1 at 30 units from the centre, so the glow is gone
                        // before the picture's edge at 32.
                        var distance = Hypot(u - 32f, v - 32f) * (1 / 30f);
                        // The clamp comes before the power because a negative base with a broken
                        // exponent has no real result.
                        var glow = Power(Clamp(1f - distance), 2.2f);
                        // Coverage is full from a glow of about 0.67. Halfway out, at 15 units,
                        // glow is about 0.22 and coverage about 0.33.
                        picture.Block(at, ((Ramp)"#FF5A10 #FF8A1C #FFC45A #FFFFFF #FFFFFF").At(glow * 1.3f), Clamp(glow * 1.5f));
                    }
                ),
            3
        );
        yield return Nugget("nugget-free", Metals.Ivory, 0.6f);
        yield return Nugget("nugget-action", Metals.Gold, 0.8f);
        yield return Nugget("nugget-spent", Metals.Lacquer, 0.2f);
    }

    /// <summary>
    /// The Metal flag depends on the name, so renaming "nugget-action" also changes how it is
    /// shaded.
    /// </summary>
    private static SpriteRecipe Nugget(string name, Ramp ramp, float gloss) =>
        new(
            name,
            24,
            24,
            picture =>
                picture.Lay(
                    Carving.Metal with
                    {
                        Metal = name == "nugget-action",
                        Ramp = ramp,
                        Depth = 12,
                        Gloss = gloss,
                    },
                    "M12 2.2L21 12L12 21L3 12Z"
                ),
            4
        );

    /// <summary>A hollow in the table with a gold rim, to be stretched.</summary>
    private static void Well(Picture picture, float middle, float radius, float rim, bool outer)
    {
        // The wider inset leaves room for the second wire, which runs 2 units from the edge.
        var inset = outer ? 8 : 4;
        // For the lane this gives a side of 2 * (60 - 8) = 104, from 8 to 112. The picture must
        // measure twice middle for the hollow to be centred.
        var outline = SvgPaths.Box(inset, inset, 2 * (middle - inset), 2 * (middle - inset), radius);
        new Hollow
        {
            Coverage = picture.Stencil((canvas, paint) => Carving.Fill(canvas, paint, outline)),
            Ramp = "#04030A #0C0814 #1E162C #3C3050 #806878",
            Gain = 0.7f,
            Depth = 5,
        }.Draw(picture);
        picture.Wire(Carving.Metal with { ShadowSize = 1.6f }, outline, rim * 1.6f);
        if (outer)
            picture.Wire(Carving.Metal, SvgPaths.Box(2, 2, 2 * middle - 4, 2 * middle - 4, radius + 5), 1);
    }

    private static void Table(Picture picture)
    {
        // The rectangle reaches 9 units or more past the picture on each side, so the shading of
        // its own edges falls outside.
        picture.Lay(
            Carving.Enamel with
            {
                Ramp = "#0A0508 #2A0F18 #5A1C28 #9C3C38 #E0A080",
                Swell = 0,
                Key = [-0.3f, -0.6f, 0.7f],
                Softness = 0.42f,
                Flatness = 0.8f,
                Rim = 0,
                Gloss = 0,
                Gain = 0.56f,
                Mottle = 0.22f,
                Fall = 0.16f,
                Tones = 0.05f,
            },
            (canvas, paint) => canvas.DrawRect(-9, -9, 700, 400, paint)
        );
        // Engrave two sets of arcs around the light, one in each direction.
        foreach (var way in (ReadOnlySpan<int>)[1, -1])
            picture.Lay(
                Inlay with
                {
                    Metal = false,
                    Ramp = "#1C080C #4C1820 #883038 #C86450 #FFC8A0",
                    Depth = 2,
                    Shadow = 0.3f,
                    ShadowSize = 0.7f,
                    Gloss = 0.05f,
                    Gain = 0.7f,
                    Opacity = 0.5f,
                },
                (canvas, paint) =>
                {
                    paint.IsStroke = true;
                    paint.StrokeWidth = 0.5f;
                    // The 150 arcs start 2.4 degrees apart.
                    for (var i = 0; i < 150; i++)
                    {
                        using var arc = new SKPathBuilder();
                        // Towards the middle some arcs end early, or the lines would run together.
                        var from =
                            i % 6 == 0 ? -2
                            : i % 2 == 0 ? 0
                            : 3;
                        // The starts -2, 0 and 3 give first radii of 4, 30 and 69. The last radius
                        // is 30 + 40 * 13 = 550, past the farthest corner, so no arc ends in view.
                        for (var step = from; step <= 40; step++)
                        {
                            // Each step turns the arc by 0.03 radians, and way sets the direction,
                            // so the two sets cross.
                            var (sin, cos) = MathF.SinCos(i / 150f * 2 * MathF.PI + way * step * 0.03f);
                            float radius = 30 + step * 13;
                            float x = 320 + cos * radius * 1.25f;
                            float y = 120 + sin * radius;
                            // The first point depends on from, so the test cannot be against 0.
                            if (step == from)
                                arc.MoveTo(x, y);
                            else
                                arc.LineTo(x, y);
                        }
                        // Path and builder are both disposed in each pass, so native memory does
                        // not pile up over 300 arcs.
                        using var path = arc.Detach();
                        canvas.DrawPath(path, paint);
                    }
                }
            );
        picture.Wire(Inlay, SvgPaths.Box(3, 3, 634, 354, 10), 1);
        picture.Red.ForEach(
            (at, u, v) =>
            {
                Wide dx = (u - 320f) * (1 / 330f),
                    dy = (v - 128f) * (1 / 190f);
                // The light is 0.95 at its centre and about 0.41 in the upper corners. The added
                // 0.2 keeps distant parts from going black.
                var lamp = 0.75f / ((dx * dx + dy * dy) * 1.9f + 1f) + 0.2f;
                // Multiplies what is already there, so running this twice would darken the table
                // twice. Green and blue get slightly less, which warms the light.
                picture.Set(at, picture.At(at) * new WideColour(lamp, lamp * 0.98f, lamp * 0.95f));
            }
        );
        // Comes last so that grain, vignette and sparks act on the lit table. The sparks stay in
        // the upper 250 units.
        new Finish
        {
            Exposure = 1,
            Sparks =
            [
                new()
                {
                    Count = 60,
                    Colour = "#ffdca0",
                    Size = 0.35f,
                    Power = 0.5f,
                    Within = [0, 0, 640, 250],
                },
            ],
            Vignette = 0.72f,
            Grain = 0.012f,
            Paper = 0.01f,
            Shadows = "#0c0410",
        }.Polish(picture);
    }
}
