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

    private static void Chest(Picture picture, Ramp colour, string metal, bool isOpen)
    {
        var wood = Cloth with
        {
            Ramp = colour,
            Surface = "wood",
            SurfaceScale = 0.6f,
            Bump = 0.6f,
            Close = 1,
            Swell = 0.3f,
            Gain = 0.8f,
            Gap = "#605050",
        };
        var band = Gilt with { Ramp = metal, Pearl = metal == Metals.Opal ? Metals.Pearl : null, Gain = 1.15f };
        if (isOpen)
        {
            const string lid = "M20 60L13 26Q14 10 32 10H88Q106 10 107 26L100 60Z";
            picture.Lay(wood with { Gain = 0.4f, Swell = 0 }, lid).Wire(band, lid, 5);
            new Glow
            {
                X = 60,
                Y = 54,
                Radius = 17,
                Colour = "#ffb040",
                Power = 0.8f,
            }.Draw(picture);
            Coins(picture, 64, rows: 3);
        }
        else
        {
            const string lid = "M12 64C12 38 20 26 36 26H84C100 26 108 38 108 64Z";
            picture
                .Lay(wood with { Swell = 0.6f }, Shape.OfPath(lid), Shape.OfLine("M0 38H120M0 51H120", 0.6f) with { Erase = true })
                .Lay(band, Shape.OfLine(lid, 5), Shape.OfLine("M37 62C37 44 38 34 42 27", 7) with { Mirror = 60 });
        }

        const string box = "M12 67H108L103 106H17Z";
        picture
            .Lay(wood, Shape.OfPath(box), Shape.OfLine("M0 80H120M0 93H120", 0.6f) with { Erase = true })
            .Lay(band, Shape.OfLine(box, 5), Shape.OfPath("M33.5 67H40.5L42 106H35ZM13 100H28L26 112H15Z") with { Mirror = 60 })
            .Lay(
                band with
                {
                    Swell = 0.8f,
                    ShadowSize = 0.5f,
                },
                Shape.OfPath(SvgPaths.Circle(37.5f, 77, 1.7f) + SvgPaths.Circle(38.2f, 96, 1.7f)) with
                {
                    Mirror = 60,
                }
            )
            .Lay(band with { Swell = 0.3f, ShadowSize = 2 }, isOpen ? "M49 65H71V80L60 90L49 80Z" : "M49 57L60 52L71 57V80L60 90L49 80Z")
            .Lay(Lacquer with { Shadow = 0 }, Shape.OfPath(SvgPaths.Circle(60, 72, 3.6f)), Shape.OfPath("M58.6 72H61.4L62.6 82H57.4Z"));
    }

    /// <summary>A heap of coins around the middle of a sprite of 120 units, resting on <paramref name="bottom"/>.</summary>
    private static void Coins(Picture picture, float bottom, int rows)
    {
        var random = new SeededRandom(picture.Seed);
        var gold = Gilt with { Swell = 0.2f, Gain = 0.9f, ShadowSize = 1.2f };
        for (var row = rows - 1; row >= 0; row--)
        {
            var count = 6 - row * 5 / Math.Max(rows - 1, 4);
            for (var i = 0; i < count; i++)
            {
                var coin = Shape.OfPath(
                    SvgPaths.Ellipse(0, 0, 11, 7),
                    60 + (i - (count - 1) / 2f) * 14 + random.Next() * 4 - 2,
                    bottom - row * 9 - random.Next() * 3,
                    random.Next() * 50 - 25
                );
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
            picture.Lay(Lacquer with { ShadowSize = 1.6f }, Shape.OfPath("M-8 0L-13 -50L0 -70L13 -50L8 0Z", x, 106, turn, scale));
            foreach (var (outline, brightness) in facets)
                picture.Facet(Metals.Diamond, Shape.OfPath(outline, x, 106, turn, scale), brightness);
        }
    }
}
