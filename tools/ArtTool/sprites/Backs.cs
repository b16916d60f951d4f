using SkiaSharp;

namespace Art;

/// <summary>Card backs: lacquer, engraved rays, and the mark of four turning blades.</summary>
public static class Backs
{
    private const string Blade = "M4 -5C-10 -30 2 -64 44 -68C50 -68 53 -64 51 -58C47 -48 42 -44 39 -33C34 -17 22 -6 4 -5Z";

    private static readonly Body Gilt = Carving.Metal with
    {
        Depth = 4,
        Softness = 0.22f,
        Flatness = 0.65f,
        Side = 0.12f,
        ShadowSize = 1.2f,
    };

    /// <summary>One back for the season of each month: its emblem, and the ramps of its ground and its metal.</summary>
    private static readonly (string Icon, string Ground, string Metal)[] Seasons =
    [
        ("snowflake-2", "night", "ice"),
        ("wolf-head", "steel", "silver"),
        ("sprout", "moss", Metals.Gold),
        ("lotus", "plum", Metals.Opal),
        ("butterfly", "sea", Metals.Gold),
        ("sun", "azure", Metals.Gold),
        ("sea-dragon", "sea", "silver"),
        ("dragon-head", "red", Metals.Gold),
        ("maple-leaf", "umber", Metals.Copper),
        ("raven", "violet", "silver"),
        ("owl", "bark", "ivory"),
        ("polar-star", "wine", "silver"),
    ];

    public static IEnumerable<SpriteRecipe> All()
    {
        foreach (var (i, (icon, ground, metal)) in Seasons.Index())
            yield return Back($"back-season-{i + 1}", ground, ground, metal, emblem: icon);
        yield return Back("back", "#020308 #07091C #10153C #262E70 #7078C0", "#1C0410 #58102C #A8243C #EC6A5C #FFD8C0", Metals.Gold);
        yield return Back(
            "back-astral",
            "#04030C #0E0A2A #241C5C #4A3C9C #A098E0",
            "#12143C #2C3C9C #6C8CF0 #C4D4FF #FFFFFF",
            Metals.Steel
        );
        yield return Back(
            "back-dread",
            "#060206 #180818 #38122E #6C2850 #B87898",
            "#101806 #38501A #7CA83C #C8EC7C #FBFFD8",
            Metals.Pewter
        );
        yield return Back(
            "back-mountain",
            "#060302 #1C0C08 #44201A #7C4030 #C88C70",
            "#2C0804 #8C2408 #F06C1C #FFC46C #FFF6DC",
            Metals.Copper
        );
        yield return Back("back-nature", "#020604 #081A10 #143C24 #2C6C40 #84B88C", "#2C1C04 #7C5410 #D8A434 #FFE48C #FFFCE8", Metals.Gold);
        yield return Back("back-storm", "#02060A #061C2C #103C58 #28688C #80B4CC", "#041C2C #0C5C88 #30B4E0 #A4F0FF #FFFFFF", Metals.Steel);
        yield return Back("back-tech", "#060504 #1A1610 #3C3424 #6C6044 #B4A888", "#04201E #0C5450 #28A498 #90ECD8 #F0FFFA", Metals.Bronze);
        yield return Back(
            "back-opal",
            "#08060C #1C1826 #443C54 #7C7090 #C8BCD8",
            "#1C1430 #5C4C9C #B48CD8 #F4C8E0 #FFFFFF",
            Metals.Opal,
            Metals.Pearl
        );
    }

    /// <summary>The mark alone, for loading screens and seals.</summary>
    public static void Mark(Picture picture, float x, float y, float size, Ramp enamel, Body metal)
    {
        for (var turn = 0; turn < 4; turn++)
        {
            picture
                .Lay(metal with { Depth = 6 * size, ShadowSize = 2.4f * size }, Inner(turn, 1))
                .Lay(Carving.Enamel with { Ramp = enamel, Swell = 0.5f, Gain = 0.6f, Gloss = 0.35f }, Inner(turn, 0.74f));
        }
        picture.Lay(
            Gilt with
            {
                Ramp = Metals.Ivory,
                Metal = false,
                Depth = 10 * size,
                ShadowSize = 2.4f * size,
            },
            new Shape
            {
                Path = "M0 -17L4.2 -4.2L17 0L4.2 4.2L0 17L-4.2 4.2L-17 0L-4.2 -4.2Z",
                X = x,
                Y = y,
                Scale = size,
            }
        );

        Action<SKCanvas, SKPaint> Inner(int turn, float part) =>
            (canvas, paint) =>
            {
                canvas.Translate(x, y);
                canvas.RotateDegrees(turn * 90);
                canvas.Scale(size);
                canvas.Translate(24 * (1 - part), -36 * (1 - part));
                canvas.Scale(part);
                Carving.Fill(canvas, paint, Blade);
            };
    }

    private static SpriteRecipe Back(string name, Ramp ground, Ramp enamel, Ramp metal, Ramp[]? pearl = null, string? emblem = null) =>
        new(
            name,
            256,
            358,
            picture =>
            {
                const float x = 128,
                    y = 179;
                var wire = Gilt with { Ramp = metal, Pearl = pearl };
                var field = Carving.Enamel with
                {
                    Ramp = ground,
                    Swell = 0,
                    Softness = 0.42f,
                    Flatness = 0.8f,
                    Rim = 0,
                    Gloss = 0,
                    Fall = 0.16f,
                    Gain = emblem is null ? Carving.Enamel.Gain : 0.45f,
                };
                picture.Lay(
                    field with
                    {
                        Mottle = 0.3f,
                        Side = 0.3f,
                        Tones = 0.1f,
                    },
                    (canvas, paint) => canvas.DrawRect(-9, -9, 300, 400, paint)
                );
                foreach (var way in (ReadOnlySpan<int>)[1, -1])
                    picture.Lay(
                        wire with
                        {
                            Metal = false,
                            Pearl = null,
                            Ramp = ground,
                            Depth = 2,
                            Shadow = 0.35f,
                            Gloss = 0.1f,
                            Gain = 1.1f,
                        },
                        (canvas, paint) => Rays(canvas, paint, way)
                    );
                picture.Lay(field with { Swell = 0.1f, Shadow = 1, Gain = 0.5f }, SvgPaths.Circle(x, y, 82));
                foreach (var (radius, width) in (ReadOnlySpan<(float, float)>)[(82, 3.6f), (76, 1), (89, 0.9f)])
                    picture.Wire(wire, SvgPaths.Circle(x, y, radius), width);
                picture.Lay(
                    wire with
                    {
                        Depth = 2,
                    },
                    (canvas, paint) =>
                    {
                        paint.IsStroke = true;
                        for (var i = 0; i < 48; i++)
                        {
                            var (sin, cos) = MathF.SinCos(i / 48f * 2 * MathF.PI);
                            var to = i % 4 == 0 ? 70 : 73;
                            paint.StrokeWidth = i % 4 == 0 ? 1.3f : 0.7f;
                            canvas.DrawLine(x + cos * 76, y + sin * 76, x + cos * to, y + sin * to, paint);
                        }
                    }
                );
                if (emblem is null)
                    Mark(picture, x, y, 0.98f, enamel, wire);
                else
                {
                    Ornaments.Laurel(picture, x, y, 94, 30, wire);
                    picture.Lay(wire with { Depth = 8, Swell = 0.3f, ShadowSize = 3 }, Shape.OfIcon(emblem, x, y, 104));
                }
                foreach (var (inset, width, radius) in (ReadOnlySpan<(float, float, float)>)[(5, 3.4f, 9), (11.5f, 1, 6)])
                    picture.Wire(wire, SvgPaths.Box(inset, inset, 256 - 2 * inset, 358 - 2 * inset, radius), width);
                for (var corner = 0; corner < 4; corner++)
                    picture.Lay(wire with { Depth = 5 }, (canvas, paint) => Corner(canvas, paint, corner));
                new Finish
                {
                    Exposure = 1,
                    Vignette = 0.35f,
                    Grain = 0.012f,
                    Paper = 0.02f,
                    Shadows = "#060818",
                }.Polish(picture);

                static void Rays(SKCanvas canvas, SKPaint paint, int way)
                {
                    paint.IsStroke = true;
                    paint.StrokeWidth = 0.62f;
                    for (var i = 0; i < 72; i++)
                    {
                        using var ray = new SKPathBuilder();
                        for (var step = 0; step <= 26; step++)
                        {
                            var (sin, cos) = MathF.SinCos(i / 72f * 2 * MathF.PI + way * step * 0.045f);
                            var radius = 70 + step * 8;
                            if (step == 0)
                                ray.MoveTo(x + cos * radius, y + sin * radius);
                            else
                                ray.LineTo(x + cos * radius, y + sin * radius);
                        }
                        using var path = ray.Detach();
                        canvas.DrawPath(path, paint);
                    }
                }
            },
            2
        )
        {
            Opaque = true,
            Seed = 4,
        };

    private static void Corner(SKCanvas canvas, SKPaint paint, int corner)
    {
        canvas.Translate(corner is 0 or 3 ? 12 : 244, corner < 2 ? 12 : 346);
        canvas.RotateDegrees(corner * 90);
        Carving.Stroke(canvas, paint, "M22 0A22 22 0 0 1 0 22M28 0A28 28 0 0 1 0 28", 1.3f);
        Carving.Fill(canvas, paint, "M6 6C16 6 18 10 18 18C10 18 6 16 6 6Z");
    }
}
