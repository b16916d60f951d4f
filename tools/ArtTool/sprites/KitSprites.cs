/*
 * Builds the recipes for the stretchable and fixed parts of the interface, from buttons and panels
 * to glows and the title. All lists each sprite with its sizes and colours, and the helpers below
 * turn those into a recipe whose callback does the painting later. Some callbacks stack bodies
 * with Lay and Wire, while bars, glows, shadows and the top bar compute colour and coverage pixel
 * by pixel through ForEach. Where a sprite is stretched, Border keeps its ends or corners rigid,
 * so it has to be derived from the same radius or cut as the drawing.
 */
using SkiaSharp;

namespace Art;

/// <summary>Buttons, panels, fields and the small parts of every screen. Most are stretched: their borders keep their width.</summary>
public static class KitSprites
{
    /// <summary>
    /// The plates are ramps written from dark to light. Button and Tab also compare their fill with
    /// this one to choose a stronger gain, so a new bright plate does not get that gain by itself.
    /// </summary>
    private const string GoldPlate = "#2C1004 #7C3C10 #D08A28 #F6C860 #FFF6CC";
    private const string LacquerPlate = "#040308 #0E0A18 #221A36 #443860 #8C80B0";
    private const string EmberPlate = "#160204 #4C0A10 #9C2020 #DC5840 #FFD0B0";
    private const string SlatePlate = "#06080C #141A24 #2C3644 #56647A #A8B8CC";
    private const string LeafPlate = "#031006 #0C3818 #24782C #64BC50 #E0FFC0";

    /// <summary>
    /// An iterator: recipes are created one at a time as the caller asks for them. The names are
    /// the sprites' identities and must differ from each other.
    /// </summary>
    public static IEnumerable<SpriteRecipe> All()
    {
        yield return Button("button-gold", 110, 62, GoldPlate, Metals.Gold);
        yield return Button("button-lacquer", 110, 62, LacquerPlate, Metals.Gold);
        yield return Button("button-ember", 110, 62, EmberPlate, Metals.Gold);
        yield return Button("button-leaf", 110, 62, LeafPlate, Metals.Gold);
        yield return Button("button-slate", 110, 62, SlatePlate, Metals.Pewter);
        // The explicit point of 36 replaces the default of 0.36 * 108 = 38.88.
        yield return Button("button-play", 376, 108, GoldPlate, Metals.Gold, 36);
        yield return Button("door", 180, 88, LacquerPlate, Metals.Gold, 18);
        yield return Round("button-round", 64, LacquerPlate, Metals.Gold);
        yield return Round("button-round-gold", 40, GoldPlate, Metals.Gold);
        yield return Round("badge", 28, EmberPlate, Metals.Gold);
        // Without a fill only the metal ring is drawn, and the middle stays open for what is shown
        // behind it.
        yield return Round("avatar-ring", 64, null, Metals.Gold);

        yield return Panel("panel", 96, 14, "#221a36", 1.8f, 1, second: true);
        yield return Panel("panel-plain", 64, 10, "#171124", 1, 0.92f, second: false);
        yield return Panel("tooltip", 48, 8, "#2c2244", 1.2f, 0.97f, second: false);
        // With no fill Panel draws only the metal line, so the opacity passed here has no effect.
        yield return Panel("tile-frame", 64, 12, null, 1.8f, 1, second: false);
        yield return Field("field", 48, 40, 8);
        yield return Field("pill", 56, 40, 18);
        yield return Field("count", 34, 26, 12);
        yield return Field("bar-track", 32, 14, 6);
        yield return Bar("bar-gold", "#8A4A10 #D88A20 #FFC850 #FFE9A0");
        yield return Bar("bar-violet", "#2C2478 #5A4AE0 #8C7CFF #C8C0FF");
        yield return Bar("bar-plain", "#585858 #A0A0A0 #E0E0E0 #FFFFFF");
        yield return Bar("bar-green", "#0C4818 #2C8C2C #6CC850 #C8F0A0");
        yield return Bar("bar-red", "#5C0A0C #A81A1A #E8503C #FFB09C");

        yield return Tab("tab", LacquerPlate);
        yield return Tab("tab-chosen", GoldPlate);
        yield return new("check-off", 36, 36, picture => Box(picture), 4);
        // Starts from the same box as check-off, so switching between the two sprites changes
        // nothing but the mark.
        yield return new(
            "check-on",
            36,
            36,
            picture =>
                Box(picture)
                    .Lay(
                        Carving.Metal with
                        {
                            ShadowSize = 1.6f,
                            Depth = 5,
                        },
                        new Shape
                        {
                            Icon = "check-mark",
                            X = 19,
                            Y = 17,
                            Size = 27,
                        }
                    ),
            4
        );
        yield return new("knob", 36, 36, picture => Knob(picture, 18, 18, 14), 4);
        // The corner radius of 5 is half the width of 10, which makes the ends fully round. They
        // finish 3 + 5 = 8 units from the top and bottom, inside the border of 10, so stretching
        // lengthens only the straight part.
        yield return new(
            "thumb",
            16,
            48,
            picture => picture.Lay(Carving.Metal with { Depth = 8, Softness = 0.4f, Gain = 0.8f }, SvgPaths.Box(3, 3, 10, 42, 5)),
            4
        )
        {
            Border = [0, 10, 0, 10],
        };
        // Everything is balanced around x = 120: the two lines taper from 1.6 units near the
        // middle to a point at 4 and 236, and the dots sit 11 units to each side of the star.
        yield return new(
            "divider",
            240,
            16,
            picture =>
                picture.Lay(
                    Carving.Metal with
                    {
                        Depth = 6,
                        ShadowSize = 1.4f,
                    },
                    new Shape { Path = "M4 8L106 7.2V8.8Z" },
                    new Shape { Path = "M236 8L134 7.2V8.8Z" },
                    new Shape
                    {
                        Path = "M0 -8L2 -2L8 0L2 2L0 8L-2 2L-8 0L-2 -2Z",
                        X = 120,
                        Y = 8,
                    },
                    new Shape
                    {
                        Path = SvgPaths.Circle(0, 0, 1.4f),
                        X = 109,
                        Y = 8,
                    },
                    new Shape
                    {
                        Path = SvgPaths.Circle(0, 0, 1.4f),
                        X = 131,
                        Y = 8,
                    }
                ),
            3
        );
        yield return new("title", 660, 200, Title, 2);
        yield return new(
            "mark",
            160,
            160,
            picture => Backs.Mark(picture, 80, 80, 1, "#1C0410 #58102C #A8243C #EC6A5C #FFD8C0", Carving.Metal),
            3
        );
        // The lower border of 14 keeps the last units from 58 to 72 rigid, which hold both metal
        // lines and the shadow; the sides have no border and stretch freely.
        yield return new("top-bar", 32, 72, TopBar, 2) { Border = [0, 20, 0, 14] };

        // These are white, so that each state can tint them.
        yield return Glow("glow", 96, 48, 0);
        yield return Glow("outline-card", 64, 20, 10);
        yield return Glow("outline-round", 96, 30, 0, ring: true);
        yield return Shadow("shadow", 64, 18);
    }

    /// <summary>A gold plate with a coloured one inside, its ends cut to points.</summary>
    private static SpriteRecipe Button(string name, float width, float height, string fill, string metal, float? point = null)
    {
        // Length of the pointed ends. A button 62 high gets 0.36 * 62 = 22.32 unless the caller
        // gives its own.
        var cut = point ?? height * 0.36f;
        // The invariant culture matters, because a decimal comma would split 26.32 into two
        // numbers and spoil the path. The outline keeps 4 units free on every side for the shadow
        // and the soft edge.
        var outline = FormattableString.Invariant(
            $"M{cut + 4} 4H{width - cut - 4}L{width - 4} {height / 2}L{width - cut - 4} {height - 4}H{cut + 4}L4 {height / 2}Z"
        );
        // Lays the metal over the full outline, then the coloured plate over a smaller copy of it,
        // so the metal shows as a frame.
        return new(
            name,
            width,
            height,
            picture =>
                picture
                    .Lay(
                        Carving.Metal with
                        {
                            Ramp = metal,
                            Depth = 10,
                            Softness = 0.6f,
                            Flatness = 0.7f,
                            ShadowSize = 3,
                            Shadow = 1,
                        },
                        outline
                    )
                    .Lay(
                        Carving.Enamel with
                        {
                            Ramp = fill,
                            Relief = 0.9f,
                            Swell = 0.12f,
                            Depth = height * 0.5f,
                            Softness = 1,
                            Flatness = 1,
                            Rim = 0.3f,
                            Shine = 20,
                            Gain = fill == GoldPlate ? 0.86f : 0.7f,
                        },
                        new Shape
                        {
                            Path = outline,
                            X = 9,
                            Y = 8,
                            Wide = (width - 18) / width,
                            Tall = (height - 16) / height,
                        }
                    ),
            width > 200 ? 2 : 3
        )
        {
            // Covers the pointed end, which finishes at cut + 4, and 8 units more. A default
            // button of 110 by 62 keeps 34.32 at each end and stretches the 41.36 between; a
            // narrower button needs a smaller cut, or the two ends would meet.
            Border = [cut + 12, 0, cut + 12, 0],
        };
    }

    /// <summary>
    /// Draws a disc of enamel, if there is a fill, and then a metal ring over its edge.
    /// </summary>
    private static SpriteRecipe Round(string name, float size, string? fill, string metal) =>
        new(
            name,
            size,
            size,
            picture =>
            {
                float middle = size / 2;
                // The 3 units left outside the disc give room to the ring's overhang and the
                // shadow.
                float radius = middle - 3;
                if (fill is not null)
                    picture.Lay(
                        Carving.Enamel with
                        {
                            Ramp = fill,
                            Swell = 0.5f,
                            Softness = 0.8f,
                            Gloss = 0.3f,
                            Shadow = 1,
                            ShadowSize = 2,
                            Gain = 0.72f,
                        },
                        SvgPaths.Circle(middle, middle, radius)
                    );
                // The ring overlaps the disc on both sides of its edge, so no gap shows. Its inner
                // part is size / 24 but at least 1.6: 2.67 for a size of 64, while the badge of 28
                // would get only 1.17 and takes the minimum.
                picture.Lay(
                    Carving.Metal with
                    {
                        Ramp = metal,
                        Depth = 4,
                        Shadow = fill is null ? 0.9f : 0.7f,
                    },
                    SvgPaths.Ring(middle, middle, radius + 0.6f, radius - Math.Max(1.6f, size / 24))
                );
            },
            4
        );

    /// <summary>
    /// Draws a square panel with a lacquer ground that shades downwards, then one or two metal
    /// lines. With second set, the radius has to be more than 4, since the inner line uses radius -
    /// 4.
    /// </summary>
    private static SpriteRecipe Panel(string name, float size, float radius, string? fill, float rim, float opacity, bool second) =>
        new(
            name,
            size,
            size,
            picture =>
            {
                // Shared by the lacquer, the gradient's stencil and the outer line, so the three
                // edges coincide.
                var outline = SvgPaths.Box(5, 5, size - 10, size - 10, radius);
                if (fill is not null)
                {
                    // Has to come before the gradient, which is covered over it and reads Open
                    // from the picture as this layer leaves it.
                    picture.Lay(Carving.Lacquer with { Swell = 0, ShadowSize = 2.4f, Opacity = opacity }, outline);
                    var ground = picture.Stencil((canvas, paint) => Carving.Fill(canvas, paint, outline));
                    Colour top = Finish.Before(fill),
                        bottom = Finish.Before("#0e0a18");
                    // Mixes from the fill colour at the top, where v is 0, to the fixed dark
                    // colour at the bottom, where v equals size. The stencil limits the gradient
                    // to the panel, with soft edges.
                    picture.Red.ForEach(
                        (at, _, v) =>
                            picture.Cover(
                                at,
                                WideColour.Mix(top, bottom, Smooth(0, size, v)) * (1f - picture.Open.Read(at)),
                                ground.Read(at)
                            )
                    );
                }
                // Drawn after the ground, so the line is not covered by it, and also when there is
                // no ground at all.
                picture.Wire(Carving.Metal with { ShadowSize = 1.2f, Shadow = 0.8f }, outline, rim);
                if (second)
                    picture.Wire(
                        Carving.Metal with
                        {
                            Shadow = 0.6f,
                            Gain = 0.7f,
                        },
                        SvgPaths.Box(9.5f, 9.5f, size - 19, size - 19, radius - 4),
                        0.7f
                    );
            },
            3
        )
        {
            // Both lines finish their corners inside this border: for the panel of 96 with radius
            // 14 they end at 19 and 19.5, while the border is 24. That leaves 48 units to stretch,
            // and size always has to exceed twice the border.
            Border = [radius + 10, radius + 10, radius + 10, radius + 10],
        };

    /// <summary>A recessed background for a text field or a counter.</summary>
    private static SpriteRecipe Field(string name, float width, float height, float radius) =>
        new(
            name,
            width,
            height,
            picture =>
            {
                // The radius is capped at half the height of the box, because a larger one cannot
                // fit. The count, 26 high, asks for 12 and gets 26 / 2 - 2 = 11.
                var outline = SvgPaths.Box(2, 2, width - 4, height - 4, Math.Min(radius, height / 2 - 2));
                Recess(picture, outline);
                picture.Wire(Carving.Metal with { Gain = 0.8f, Shadow = 0.5f }, outline, 1.2f);
            },
            4
        )
        {
            // The upper and lower borders stop one unit short of the middle, so that 2 units
            // remain to stretch even in low fields. The pill, 40 high with radius 18, keeps 21 at
            // the sides but only 19 above and below.
            Border = [radius + 3, Math.Min(radius + 3, height / 2 - 1), radius + 3, Math.Min(radius + 3, height / 2 - 1)],
        };

    /// <summary>
    /// Paints the filling of a progress bar pixel by pixel, without a body or shadow. The ramp may
    /// have any colours from dark to light; these have four, unlike the plates.
    /// </summary>
    private static SpriteRecipe Bar(string name, Ramp ramp) =>
        new(
            name,
            24,
            12,
            picture =>
                picture.Red.ForEach(
                    (at, u, v) =>
                    {
                        // Distance to the line from (6, 6) to (18, 6), which makes a capsule with
                        // round ends. Coverage is full up to 4.2 and fades to nothing at 5, which
                        // smooths the edge.
                        var inside = Smooth(5, 4.2f, Hypot(u - Clamp(u, 6, 18), v - 6f));
                        // The ramp is brightest at v = 4, a little above the middle, and falls off
                        // both ways: 0.98 there, but about 0.14 at v = 10.
                        picture.Block(at, ramp.At(Clamp(1f - Abs(v - 4f) * (1 / 7f)) * 0.98f), inside);
                    }
                ),
            4
        )
        {
            // The round ends finish at 6 and 18, so borders of 7 hold them and the 10 units
            // between can stretch.
            Border = [7, 0, 7, 0],
        };

    /// <summary>
    /// Draws a tab with round upper corners and a flat, open foot.
    /// </summary>
    private static SpriteRecipe Tab(string name, string fill)
    {
        const string outline = "M8 44V18Q8 6 20 6H76Q88 6 88 18V44Z";
        return new(
            name,
            96,
            46,
            picture =>
                picture
                    .Lay(
                        Carving.Enamel with
                        {
                            Ramp = fill,
                            Relief = 0.7f,
                            Swell = 0,
                            Depth = 16,
                            Softness = 1,
                            Shadow = 0.8f,
                            ShadowSize = 2,
                            Gain = fill == GoldPlate ? 0.86f : 0.7f,
                        },
                        outline
                    )
                    .Wire(Carving.Metal, "M8 46V18Q8 6 20 6H76Q88 6 88 18V46", 1.6f),
            3
        )
        {
            // The corners end 20 units from the sides and 18 from the top, inside borders of 24
            // and 22. The foot needs only 6, since it has no corners.
            Border = [24, 22, 24, 6],
        };
    }

    /// <summary>
    /// Returns the picture so that check-on can lay its mark on top in the same chain.
    /// </summary>
    private static Picture Box(Picture picture)
    {
        var outline = SvgPaths.Box(4, 4, 28, 28, 6);
        Recess(picture, outline);
        return picture.Wire(Carving.Metal, outline, 1.8f);
    }

    /// <summary>
    /// Turns the outline into a coverage stencil and draws a sunken surface inside it. Callers run
    /// their metal line along the same outline afterwards, which hides the edge.
    /// </summary>
    private static void Recess(Picture picture, string outline) =>
        new Hollow
        {
            Coverage = picture.Stencil((canvas, paint) => Carving.Fill(canvas, paint, outline)),
            Ramp = "#06040C #100B1C #221A34 #3C3050 #605078",
            Gain = 0.8f,
            Depth = 2.4f,
        }.Draw(picture);

    /// <summary>
    /// A metal disc with a gold plate of 0.62 times its radius on top: 8.68 inside the 14 of the
    /// slider knob.
    /// </summary>
    private static void Knob(Picture picture, float x, float y, float radius) =>
        picture
            .Lay(
                Carving.Metal with
                {
                    Relief = 0.3f,
                    Swell = 0.5f,
                    Depth = 6,
                    Softness = 0.5f,
                    ShadowSize = 2.4f,
                    Shadow = 1,
                },
                SvgPaths.Circle(x, y, radius)
            )
            .Lay(Carving.Enamel with { Ramp = GoldPlate, Swell = 0.8f, Gain = 0.8f, Gloss = 0.5f }, SvgPaths.Circle(x, y, radius * 0.62f));

    private static void Title(Picture picture)
    {
        // The path is relative, so the tool has to run from the directory that contains content.
        // Face and font are disposed when this method ends, so the callback that draws the text
        // must not run later than that.
        using var face = SKTypeface.FromFile("content/fonts/Grenze-ExtraBold.ttf");
        using var font = new SKFont(face, 148) { Subpixel = true };
        // Half of the width of 660. The text is centred on it, and the ornament below uses it too.
        const float middle = 330,
            line = 172;
        var gold = Carving.Metal with { Softness = 0.34f, Flatness = 0.8f, Side = 0.2f, Rim = 0.2f };
        // Lays the word first, with its baseline at 126, and then the ornament under it at 172.
        // The two bars run from 56 to 282 and from 378 to 604, each 48 units short of the middle,
        // where the star reaches 13 * 1.6 = 20.8 to either side.
        picture
            .Lay(
                gold with
                {
                    Ramp = "#4C1C0C #A8642A #E8B45C #FFE6A4 #FFFFFF",
                    Depth = 7,
                    Shadow = 1.1f,
                    ShadowSize = 6,
                },
                (canvas, paint) => canvas.DrawText("Duskmire", middle, 126, SKTextAlign.Center, font, paint)
            )
            .Lay(
                gold with
                {
                    Depth = 10,
                    Shadow = 1,
                    ShadowSize = 3,
                },
                new Shape { Path = SvgPaths.Box(56, line - 1.3f, 226, 2.6f, 1.3f) },
                new Shape { Path = SvgPaths.Box(378, line - 1.3f, 226, 2.6f, 1.3f) },
                new Shape
                {
                    Path = "M0 -13L3.2 -3.2L13 0L3.2 3.2L0 13L-3.2 3.2L-13 0L-3.2 -3.2Z",
                    X = middle,
                    Y = line,
                    Scale = 1.6f,
                }
            );
    }

    private static void TopBar(Picture picture)
    {
        // The ground gets lighter downwards and ends softly at 66, which leaves the last 6 units
        // for the shadow.
        picture.Red.ForEach(
            (at, u, v) =>
                picture.Block(at, WideColour.Mix((Colour)"#120c20", (Colour)"#261b38", v * (1 / 66f)), Smooth(66.5f, 65.5f, v) * 0.96f)
        );
        // The shadow takes over where the ground fades out and falls with the square of the
        // distance left: 0.6 just under the bar, 0.15 at v = 69 and nothing at 72.
        picture.Red.ForEach(
            (at, u, v) => picture.Block(at, Colour.Black, Smooth(65, 66, v) * Power(Clamp((72f - v) * (1 / 6f)), 2) * 0.6f)
        );
        // Both lines start left of the picture and end right of its width of 32, so their ends
        // never show when the bar is stretched sideways.
        picture
            .Wire(Carving.Metal with { Shadow = 0.5f }, "M-9 64H50", 1.4f)
            .Wire(Carving.Metal with { Shadow = 0, Gain = 0.6f }, "M-9 67H50", 0.7f);
    }

    /// <summary>
    /// Paints a white light that is full inside its shape and fades to nothing over reach, or, with
    /// ring set, a band of light around a circle.
    /// </summary>
    private static SpriteRecipe Glow(string name, float size, float reach, float radius, bool ring = false) =>
        new(
            name,
            size,
            size,
            picture =>
                picture.Red.ForEach(
                    (at, u, v) =>
                    {
                        float middle = size / 2;
                        // Half the width of the square core that is left once the fade and the
                        // corner radius are taken off; it must not be negative. The outline-card
                        // gets 32 - 20 - 10 = 2, and the glow gets 0, which makes it a round spot.
                        float inner = middle - reach - radius;
                        // Measures how far a pixel lies outside the light, as 0 to 1 over the
                        // fade. The ring of 96 is centred on radius 36 and fades over 11 both
                        // ways, so it ends at 47, just inside the edge at 48. Otherwise it is the
                        // distance to a rounded square, and raising negative offsets to zero is
                        // what keeps the sides straight and the corners round.
                        var outside = ring
                            ? Abs(Hypot(u - middle, v - middle) - (middle - 12)) * (1 / 11f)
                            : (Hypot(Max(Abs(u - middle) - inner, Wide.Zero), Max(Abs(v - middle) - inner, Wide.Zero)) - radius)
                                * (1 / reach);
                        // The power makes the light fall quickly at first and then trail off:
                        // halfway through the fade only 0.5 to the power 2.4, about 0.19, is left.
                        var light = Power(Clamp(1f - Max(outside, Wide.Zero)), 2.4f);
                        picture.Block(at, Colour.White * 4, light);
                    }
                ),
            2
        )
        {
            // The ring and the round spot have no straight sides, so they get no border. The
            // outline-card keeps 30 at each edge and stretches the 4 units in its middle.
            Border = ring || radius == 0 ? null : [reach + radius, reach + radius, reach + radius, reach + radius],
        };

    /// <summary>
    /// A soft black square for use under other parts. It measures distance as Glow does, but
    /// without a corner radius, and fades along a smooth step.
    /// </summary>
    private static SpriteRecipe Shadow(string name, float size, float reach) =>
        new(
            name,
            size,
            size,
            picture =>
                picture.Red.ForEach(
                    (at, u, v) =>
                    {
                        float middle = size / 2;
                        float inner = middle - reach;
                        var outside = Hypot(Max(Abs(u - middle) - inner, Wide.Zero), Max(Abs(v - middle) - inner, Wide.Zero)) * (1 / reach);
                        // Smooth gets its limits reversed, so the shadow is strongest, 0.8, over
                        // the core and gone at the edge of the picture.
                        picture.Block(at, Colour.Black, Smooth(1, 0, outside) * 0.8f);
                    }
                ),
            2
        )
        {
            // Goes 4 units beyond the fade, so only the even core is stretched: 64 - 2 * 22 = 20
            // units here.
            Border = [reach + 4, reach + 4, reach + 4, reach + 4],
        };
}
