/*
 * Builds the recipes for chests and currency heaps and paints them. Chest draws its lid through
 * ClosedLid or OpenLid before the box, because the box has to cover the lid's lower edge and the
 * coins that OpenLid lays inside. Coins serves both the open chests and the heap sold alone, with
 * another base line and number of rows. Outlines are fixed coordinates in a sprite of 120 units,
 * and lid and box share corners, so moving one means moving the other.
 */
using static Art.Carving;

namespace Art;

/// <summary>Chests, closed and open, and the heaps of currency that the store sells.</summary>
public static class Treasure
{
    private static readonly (string Name, string Wood, string Metal)[] Chests =
    [
        ("chest", "#0C0604 #341A0C #7A4820 #B8803C #F0CC90", Metals.Steel),
        ("chest-mega", "#0A0418 #2C1454 #5C34A0 #9C78E0 #E4D4FF", Metals.Gold),
        ("chest-grand", "#180406 #540C18 #A82434 #EC6C5C #FFD4C0", Metals.Opal),
    ];

    public static IEnumerable<SpriteRecipe> All()
    {
        foreach (var (name, wood, metal) in Chests)
        {
            yield return new(name, 120, 120, picture => Chest(picture, wood, metal, isOpen: false), 4);
            yield return new($"{name}-open", 120, 120, picture => Chest(picture, wood, metal, isOpen: true), 4);
        }
        yield return new("coin-heap", 120, 120, picture => Coins(picture, 100, rows: 7), 4);
        yield return new("shard-heap", 120, 120, Shards, 4);
    }

    /// <summary>A chest seen from above its near corner: the long front on the left, an end on the right.</summary>
    private static void Chest(Picture picture, Ramp colour, string metal, bool isOpen)
    {
        const string front = "M9 54L76 66L75 111L13 95Z";
        const string end = "M76 66L110 53L106 93L75 111Z";
        var wood = Cloth with
        {
            Ramp = colour,
            Surface = "wood",
            SurfaceScale = 0.6f,
            Bump = 0.6f,
            Close = 1,
            Swell = 0.2f,
            Gain = 0.9f,
            Gap = "#605050",
        };
        // The same wood with less than half the gain, for the sides turned away from the light.
        var shadedWood = wood with { Gain = 0.42f };
        // The metal arrives as a string so that it can be compared here: opal bands get the pearl
        // ramps, others none.
        var band = Gilt with { Ramp = metal, Pearl = metal == Metals.Opal ? Metals.Pearl : null, Gain = 1.15f };
        if (isOpen)
            OpenLid(picture, shadedWood, band);
        else
            ClosedLid(picture, wood, shadedWood, band);

        // The end comes before the front, so the front's bands cover the corner they share. Erased
        // lines cut the gaps between planks. The hasp starts higher, at 48, on a closed chest to
        // overlap the lid, and the keyhole goes over it last.
        picture
            .Lay(shadedWood, Shape.OfPath(end), Shape.OfLine("M76 81L110 67M76 96L110 80", 0.8f) with { Erase = true })
            .Lay(wood, Shape.OfPath(front), Shape.OfLine("M8 68L77 81M8 81L77 96", 0.8f) with { Erase = true })
            .Lay(band with { Gain = 0.8f }, Shape.OfLine(end, 4.5f), Shape.OfPath("M97 58L104 55.5L101 96L95 99.5Z"))
            .Lay(band, Shape.OfLine(front, 5), Shape.OfPath("M20 56L27.5 57.4L29.5 99.5L22.5 97.6ZM58 63L66 64.4L65.5 109L58 107Z"))
            .Lay(band with { Swell = 0.8f, ShadowSize = 0.5f }, Shape.OfPath(Rivets(24, 66, 25.5f, 88, 62, 74, 61.8f, 98)))
            .Lay(
                band with
                {
                    Swell = 0.3f,
                    ShadowSize = 2,
                },
                isOpen ? "M33 58L53 61.6V77L43 84L33.5 72Z" : "M33 51L43 48L53 54.6V77L43 84L33.5 72Z"
            )
            .Lay(Lacquer with { Shadow = 0 }, Shape.OfPath(SvgPaths.Circle(43, 65, 3.4f)), Shape.OfPath("M41.6 65H44.4L45.6 75L40.8 74Z"));
    }

    /// <summary>A vaulted lid: its long side rises from the front edge to the ridge, and its end closes the vault.</summary>
    private static void ClosedLid(Picture picture, Body wood, Body shadedWood, Body band)
    {
        // The vault's lower corners lie 3 units above those of the box front, a gap that the bands
        // cover. Both straps are the vault's left curve moved by (14.5, 3) and (52.5, 10), which
        // puts them above the straps of the box; a new curve has to be carried over to them.
        const string vault = "M9 51C7 32 16 17 30 14L96 25C84 28 75 42 76 63Z";
        const string end = "M76 63C75 42 84 28 96 25C107 27 112 38 110 50Z";
        picture
            .Lay(shadedWood, end)
            .Lay(wood with { Swell = 0.5f }, Shape.OfPath(vault), Shape.OfLine("M6 38L78 50.5M11 25L85 37.5", 0.8f) with { Erase = true })
            .Lay(band with { Gain = 0.8f }, Shape.OfLine(end, 4.5f))
            .Lay(
                band,
                Shape.OfLine(vault, 5),
                Shape.OfLine("M23.5 54C21.5 35 30.5 20 44.5 17", 7.5f),
                Shape.OfLine("M61.5 61C59.5 42 68.5 27 82.5 24", 7.5f)
            )
            .Lay(band with { Swell = 0.8f, ShadowSize = 0.5f }, Shape.OfPath(Rivets(24, 42, 32, 24, 62, 49, 70, 31)));
    }

    /// <summary>The lid is thrown back, and coins lie in the light between it and the front.</summary>
    private static void OpenLid(Picture picture, Body wood, Body band)
    {
        const string lid = "M42 42L110 53C116 40 114 22 104 14L36 3C45 12 47 28 42 42Z";
        picture.Lay(wood with { Gain = 0.4f, Swell = 0 }, lid).Wire(band, lid, 5);
        // The dark opening joins the lid's lower edge to the top edges of the box. The glow
        // follows it and the coins come last, so they lie in front of the light.
        picture.Lay(Lacquer, "M9 54L42 42L110 53L76 66Z");
        new Glow
        {
            X = 62,
            Y = 50,
            Radius = 22,
            Colour = "#ffb040",
            Power = 0.8f,
        }.Draw(picture);
        // At x = 60 the front's top edge is at about 63 too, so the front, laid later, hides the
        // lower halves of the first row.
        Coins(picture, 63, rows: 3);
    }

    /// <summary>
    /// Takes x and y in turn, so the number of values must be even; an odd one would read past the
    /// end.
    /// </summary>
    private static string Rivets(params ReadOnlySpan<float> places)
    {
        var path = "";
        for (var i = 0; i < places.Length; i += 2)
            path += SvgPaths.Circle(places[i], places[i + 1], 1.7f);
        return path;
    }

    /// <summary>A heap of coins around the middle of a sprite of 120 units, resting on <paramref name="bottom"/>.</summary>
    private static void Coins(Picture picture, float bottom, int rows)
    {
        var random = new SeededRandom(picture.Seed);
        var gold = Gilt with { Swell = 0.2f, Gain = 0.9f, ShadowSize = 1.2f };
        // Rows are drawn from the top down, so lower coins lie in front of higher ones.
        for (var row = rows - 1; row >= 0; row--)
        {
            // Integer division narrows the heap: seven rows hold 6, 6, 5, 4, 3, 2 and 1 coins,
            // three rows 6, 5 and 4. The minimum of 4 keeps a low heap broad and avoids dividing
            // by zero for a single row.
            var count = 6 - row * 5 / Math.Max(rows - 1, 4);
            for (var i = 0; i < count; i++)
            {
                // The random numbers are drawn in the order across, up, turn. The same seed gives
                // the same heap as long as that order and the number of draws stay.
                var coin = Shape.OfPath(
                    SvgPaths.Ellipse(0, 0, 11, 7),
                    60 + (i - (count - 1) / 2f) * 14 + random.Next() * 4 - 2,
                    bottom - row * 9 - random.Next() * 3,
                    random.Next() * 50 - 25
                );
                // The second layer is the same coin at two thirds of its size, drawn as a stroke,
                // which makes the raised inner ring.
                picture.Lay(gold, coin).Lay(gold with { Shadow = 0.4f, ShadowSize = 0.5f }, coin with { Scale = 0.66f, Stroke = 1.6f });
            }
        }
    }

    private static void Shards(Picture picture)
    {
        (string Outline, float Brightness)[] facets =
        [
            ("M-8 0L-13 -50L0 -70L-4 -48L-3 0Z", 0.85f),
            ("M-3 0L-4 -48L0 -70L6 -48L4 0Z", 0.62f),
            ("M4 0L6 -48L0 -70L13 -50L8 0Z", 0.36f),
        ];
        // Listed from back to front: the tallest crystal covers those beside it, and the two small
        // ones stand before it. They share the base line at 106, and the tallest reaches 70 * 1.38
        // = 96.6 units up, to about 9.
        foreach (
            var (x, turn, scale) in new[]
            {
                (44, -42, 0.72f),
                (76, 44, 0.68f),
                (52, -19, 1.1f),
                (68, 21, 1),
                (60, 1, 1.38f),
                (50, -24, 0.5f),
                (68, 20, 0.56f),
            }
        )
        {
            // The dark outline is the union of the three facets. It goes below them to cast the
            // crystal's shadow on those behind.
            picture.Lay(Lacquer with { ShadowSize = 1.6f }, Shape.OfPath("M-8 0L-13 -50L0 -70L13 -50L8 0Z", x, 106, turn, scale));
            foreach (var (outline, brightness) in facets)
                picture.Facet(Metals.Diamond, Shape.OfPath(outline, x, 106, turn, scale), brightness);
        }
    }
}
