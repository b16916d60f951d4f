/*
 * Builds the recipes for cloth and metal pieces: ribbons, battle banners, standards, tags and a
 * speech bubble. All yields recipes that pair a name and a size with a delegate, and painting
 * happens only when that delegate is called with a Picture. The painters stack layers, so the
 * order of calls decides what covers what, typically cloth first, then gilt edges and ornaments.
 * Materials are copies of shared bodies made using "with", so a change to Hem reaches the pieces
 * derived from it. Victory and Defeat both end in Ribbon, which also paints two sprites of its
 * own.
 */
using static Art.Carving;

namespace Art;

/// <summary>Ribbons, hanging banners, tags and speech bubbles. The game writes the words on them.</summary>
public static class Banners
{
    private const string Crimson = "#140204 #48060C #8C1420 #CC3C3C #FFB8A0";
    private const string Ash = "#050508 #16181E #343842 #646A78 #B0B8C4";
    private const string Azure = "#030A1C #0A2050 #1C48A0 #5488E0 #D0E4FF";

    /// <summary>
    /// Shared by strokes only 0.9 to 1.8 units wide, hence the small depth. Painters whose edge is
    /// not gold replace the Ramp and keep the rest.
    /// </summary>
    private static readonly Body Hem = Gilt with { Depth = 2, ShadowSize = 0.7f };

    public static IEnumerable<SpriteRecipe> All()
    {
        yield return new("ribbon", 720, 150, picture => Ribbon(picture, 0, Crimson, Metals.Gold), 2);
        yield return new("ribbon-grey", 720, 150, picture => Ribbon(picture, 0, Ash, Metals.Pewter), 2);
        // The height of 280 has to hold a ribbon that starts at 124: its tails reach 124 + 140 =
        // 264.
        yield return new("banner-victory", 720, 280, Victory, 2);
        yield return new("banner-defeat", 720, 280, Defeat, 2);
        yield return new("banner-turn", 640, 130, picture => Turn(picture, Azure, Metals.Gold), 2);
        yield return new("banner-turn-opponent", 640, 130, picture => Turn(picture, Crimson, Metals.Pewter), 2);
        yield return new(
            "banner-cloth",
            220,
            630,
            picture =>
                picture.Lay(Cloth with { Ramp = Metals.Grey, Gain = 1.25f, Fall = 0, Side = 0.05f }, "M10 14H210V552L110 616L10 552Z"),
            2
        );
        yield return new("banner-trim", 220, 630, Trim, 2);
        yield return new("offer-ribbon", 120, 120, OfferRibbon);
        yield return Tag("red", Metals.Blood);
        yield return Tag("violet", Orders.All["astral"].Ramp);
        yield return Tag("green", Orders.All["nature"].Ramp);
        yield return Tag("dark", Metals.Lacquer);
        // Seeds run 3, 8, 13 and so on in the order in which Orders.All is enumerated, so adding
        // or moving an order changes the seeds of those after it.
        var seed = 3;
        foreach (var (order, (ramp, _)) in Orders.All.Where(order => order.Key != "none"))
        {
            // The seed is read here, while the recipe is made, so the later increment does not
            // touch it. The delegate captures ramp, which is a new variable in each pass.
            yield return new($"standard-{order}", 140, 520, picture => Standard(picture, ramp), 2) { Seed = seed };
            seed += 5;
        }

        // Shared by the bubble and its tail, so that both have the same tone where they meet.
        var parchment = Enamel with
        {
            Ramp = Metals.Ivory,
            Swell = 0,
            Gain = 1.3f,
            Side = 0,
            Mottle = 0,
            Gloss = 0,
            Shadow = 1,
            ShadowSize = 2.4f,
        };
        // The box runs from 6 to 90 across and from 6 to 66 down, which leaves 6 units around it
        // for the wire and the shadow.
        var bubble = SvgPaths.Box(6, 6, 84, 60, 18);
        yield return new(
            "bubble",
            96,
            72,
            picture => picture.Lay(parchment, bubble).Wire(Gilt with { Shadow = 0.4f, Side = 0, Mottle = 0 }, bubble, 2.6f)
        )
        {
            // The round corners end at 6 + 18 = 24, so a border of 28 contains them whole and
            // leaves a plain middle of 40 by 16.
            Border = [28, 28, 28, 28],
        };
        // Its right 6 units lie over the bubble's left rim and hide it.
        const string tail = "M32 6H26C20 12 12 15 3 16C12 20 20 24 26 26H32";
        // The fill is closed, but the wire starts at x = 26 and stays open on the right. A closed
        // wire would draw a gold line across the joint with the bubble. Shadow and rim are off in
        // the fill for the same joint.
        yield return new(
            "bubble-tail",
            32,
            32,
            picture =>
                picture
                    .Lay(parchment with { Shadow = 0, Rim = 0 }, tail + "Z")
                    .Wire(Gilt with { Shadow = 0.3f }, "M26 6C20 12 12 15 3 16C12 20 20 24 26 26", 2.6f)
        );
    }

    /// <summary>
    /// Paints from back to front: tails, their edge, the folds, then the band with its edge and
    /// hem. Everything is moved down by top, except the tears, which keep the coordinates they come
    /// with. Without tears the spreads add nothing and the cloth stays whole.
    /// </summary>
    private static void Ribbon(Picture picture, float top, Ramp colour, Ramp metal, params Shape[] tears)
    {
        var cloth = Cloth with
        {
            Ramp = colour,
            SurfaceScale = 1.5f,
            Bump = 0.55f,
            Relief = 0.7f,
            Swell = 0.2f,
            Depth = 18,
            Rim = 0.3f,
            Gloss = 0.1f,
            ShadowSize = 4,
        };
        var gilt = Gilt with { Ramp = metal };
        // The path counts from the centre at 360, so the tail covers x from 582 to 712, and Mirror
        // puts its twin at 8 to 138.
        var tail = Shape.OfPath("M222 56Q290 58 352 74L318 102L342 140Q284 124 216 126Z", 360, top) with { Mirror = 360 };
        // The band ends at x = 634 and so overlaps the tail, which begins at 582. That overlap
        // hides the tail's inner end.
        var band = Shape.OfPath("M86 28Q360 -10 634 28L628 114Q360 78 92 114Z", 0, top);
        // Gain steps from 0.74 on the band to 0.5 on the tails and 0.15 on the folds, which sets
        // the three apart in depth. The tears are handed to each layer they must cut; the fold
        // alone goes without. The fold keeps the tail's position and mirror, since only its Path
        // is replaced.
        picture
            .Lay(cloth with { Gain = 0.5f }, [tail, .. tears])
            .Lay(gilt with { Depth = 3 }, [tail with { Stroke = 2.6f }, .. tears])
            .Lay(cloth with { Gain = 0.15f }, tail with { Path = "M216 126L268 112L220 96Z" })
            .Lay(cloth with { Gain = 0.74f }, [band, .. tears])
            .Lay(gilt, [band with { Stroke = 4 }, .. tears])
            .Lay(Hem with { Ramp = metal }, [band with { Path = "M95 35Q360 -2 625 35M99 105Q360 70 621 105", Stroke = 1.1f }, .. tears]);
    }

    private static void Victory(Picture picture)
    {
        // The leaves fan out from one root: the first has length 150 and turn -44, the last 213
        // and -5.5. They come first so that the swords, crown and ribbon cover their roots.
        for (var i = 0; i < 8; i++)
            picture.Lay(
                Gilt with
                {
                    Swell = 0.5f,
                    ShadowSize = 3,
                },
                Shape.OfPath(SvgPaths.Leaf(150 + i * 9, 20), 384, 150, -44 + i * 5.5f) with
                {
                    Mirror = 360,
                }
            );
        // Both swords share one point and turn 30 degrees either way, so they cross there. The
        // crown goes over them next, and the ribbon last.
        Ornaments.Sword(picture, 360, 112, 30, 1);
        Ornaments.Sword(picture, 360, 112, -30, 1);
        Ornaments.Crown(picture, 360, 136, 1.35f);
        Ribbon(picture, 124, Crimson, Metals.Gold);
    }

    private static void Defeat(Picture picture)
    {
        const string half = "M0 -84L64 -64V-10C64 30 36 56 0 74L8 40L-8 18L10 -8L-8 -36L8 -58Z";
        // Only the outer side is mirrored. The jagged crack has the same points as in the other
        // half, so the two would fit together; mirroring the whole path would break that.
        const string otherHalf = "M0 -84L-64 -64V-10C-64 30 -36 56 0 74L8 40L-8 18L10 -8L-8 -36L8 -58Z";
        var steel = Gilt with { Ramp = Metals.Pewter, Surface = "hammered", Depth = 12, Swell = 0.2f, ShadowSize = 4 };
        foreach (var (path, side) in new[] { (half, 1), (otherHalf, -1) })
        {
            // The halves move 14 units apart from the centre, to x = 374 and 346, and tilt 9
            // degrees in opposite directions.
            var piece = Shape.OfPath(path, 360 + side * 14, 108, side * 9);
            picture
                .Lay(steel, piece)
                .Lay(Enamel with { Ramp = Ash, Surface = "bone", Gain = 0.8f }, piece with { X = piece.X + side * 5, Scale = 0.8f });
        }
        // These are picture coordinates, already placed for a ribbon at 124. If the ribbon moves,
        // they must move by the same amount. The last two start at the picture's sides and bite
        // into the tail ends.
        Shape[] tears =
        [
            Shape.OfPath("M150 244L166 206L172 222L186 212L192 240Z"),
            Shape.OfPath("M520 236L540 200L546 218L560 244Z"),
            Shape.OfPath("M590 136L578 172L570 158L556 132Z"),
            Shape.OfPath("M0 190L52 206L22 214L60 232L10 270Z"),
            Shape.OfPath("M720 200L660 216L690 226L650 244L720 280Z"),
        ];
        // Erase is set on all tears at once here, which turns plain outlines into cuts.
        Ribbon(picture, 124, Ash, Metals.Pewter, [.. tears.Select(tear => tear with { Erase = true })]);
    }

    private static void Turn(Picture picture, Ramp colour, Ramp metal)
    {
        const string plate = "M116 24H524L562 65L524 106H116L78 65Z";
        var gilt = Gilt with { Ramp = metal, ShadowSize = 2.4f };
        // The longest leaf comes last and lies on top. Its turn is 0, so its two copies coincide.
        // The plate is painted afterwards and covers the roots at x = 524.
        foreach (var (turn, length) in new[] { (36f, 74f), (18f, 92f), (0f, 110f) })
        {
            var leaf = Shape.OfPath(SvgPaths.Leaf(length, 14), 524, 65, turn) with { Mirror = 320 };
            picture.Lay(gilt with { Swell = 0.4f }, leaf, leaf with { Turn = -turn });
        }
        picture
            .Lay(Cloth with { Ramp = colour, Bump = 0.5f, Gain = 0.66f, Fall = 0.25f, ShadowSize = 5 }, plate)
            .Wire(gilt, plate, 5)
            .Wire(Hem with { Ramp = metal }, "M120 32H520L551 65L520 98H120L89 65Z", 1.1f)
            .Lay(gilt with { Swell = 0.3f }, SvgPaths.Star(320, 22, 16, 0.5f) + SvgPaths.Star(320, 108, 12, 0.5f));
    }

    /// <summary>
    /// Follows the outline of "banner-cloth" at the same 220 by 630 size, with the wire about one
    /// unit inside the cloth's edge, so the two must change together. The bar hides the open wire
    /// ends, and the circles and star then cover the bar's ends and the tip.
    /// </summary>
    private static void Trim(Picture picture) =>
        picture
            .Wire(Gilt, "M11 14V551L110 614L209 551V14", 4.2f)
            .Wire(Hem, "M18 14V547L110 605L202 547V14", 1.1f)
            .Lay(Gilt with { Depth = 9, ShadowSize = 2.4f }, "M8 8H212V18H8Z")
            .Lay(
                Gilt with
                {
                    Swell = 0.5f,
                },
                SvgPaths.Circle(9, 13, 7.5f) + SvgPaths.Circle(211, 13, 7.5f) + SvgPaths.Star(110, 612, 15, 0.6f)
            );

    /// <summary>
    /// The wire stays open at the top, where the bar goes on last. The circle at x = 7 is mirrored
    /// around 70 to give the knob at 133.
    /// </summary>
    private static void Standard(Picture picture, Ramp colour) =>
        picture
            .Lay(
                Cloth with
                {
                    Ramp = colour,
                    Relief = 0.5f,
                    Softness = 0.8f,
                    Flatness = 1,
                    Gain = 0.5f,
                    Fall = 0.26f,
                    Mottle = 0.14f,
                },
                "M10 14H130V462L70 508L10 462Z"
            )
            .Wire(Gilt, "M12 18V461L70 505L128 461V18", 3)
            .Wire(Hem, "M19 26V457L70 496L121 457V26Z", 0.9f)
            .Lay(
                Gilt with
                {
                    Depth = 8,
                },
                Shape.OfPath("M6 9H134V17H6ZM70 462L77 474L70 486L63 474Z"),
                Shape.OfPath(SvgPaths.Circle(7, 13, 6)) with
                {
                    Mirror = 70,
                }
            );

    /// <summary>Lies across the top left corner of a tile. Its words are turned by 45 degrees around (44, 44).</summary>
    private static void OfferRibbon(Picture picture) =>
        picture
            .Lay(Enamel with { Ramp = Crimson, Gain = 0.2f }, "M104 3H112L118 10H104ZM3 104V112L10 118V104Z")
            .Lay(Cloth with { Ramp = Metals.Blood, Bump = 0.4f, Gain = 0.7f }, "M66 3H112L3 112V66Z")
            .Wire(Hem, "M69 4L4 69M107 4L4 107", 1.8f);

    /// <summary>
    /// The body is built at once and captured by the delegate; only the painting waits.
    /// </summary>
    private static SpriteRecipe Tag(string name, Ramp colour)
    {
        const string outline = "M3 5H97L88 18L97 31H3L12 18Z";
        var cloth = Enamel with
        {
            Ramp = colour,
            Relief = 0.8f,
            Swell = 0.1f,
            Depth = 12,
            Flatness = 1,
            Gloss = 0.15f,
            Gain = 0.66f,
            Shadow = 1,
            ShadowSize = 1.6f,
            Side = 0,
            Mottle = 0,
        };
        return new($"tag-{name}", 100, 36, picture => picture.Lay(cloth, outline).Wire(Hem with { Side = 0, Mottle = 0 }, outline, 1.7f), 4)
        {
            // The notches reach x = 12 and 88, inside the 26 units kept at each end, so they hold
            // their shape while the middle 48 units stretch. Zero above and below leaves no fixed
            // strip there.
            Border = [26, 0, 26, 0],
        };
    }
}
