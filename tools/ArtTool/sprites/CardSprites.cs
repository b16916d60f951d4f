/*
 * Makes the layers of a card: corner stones, edges and tiles for each order, trims for each pair
 * of type and rarity, plus rarity gems, a weight and a glow. All walks the tables Types, Rarities
 * and Orders.All and builds the sprite names from their keys. Outlines and sizes come from the
 * constants and tables here, while Stone, Edge, Tile and Trim turn them into layers. Rarity
 * decides the metal, the wires around the frame and the ornaments, and PearlOf gives trims and
 * gems the same pearl.
 */
namespace Art;

/// <summary>The sprites that make up a card's face. Full-size layers are 256 by 358 units, like the card.</summary>
public static class CardSprites
{
    /// <summary>
    /// Drawn on a 40 unit square for the top left corner. The arc of radius 22 from (37, 15) to
    /// (15, 37) gives the round inner side.
    /// </summary>
    private const string TurningStone = "M13 1H33Q37 1 37 5V15A22 22 0 0 1 15 37H5Q1 37 1 33V13A12 12 0 0 1 13 1Z";
    /// <summary>
    /// The stone's outline moved in by 2.2 units: the edge at 1 becomes 3.2, and the radii 22 and
    /// 12 become 19.8 and 9.8. What is left uncovered is the metal rim, so both paths must change
    /// together.
    /// </summary>
    private const string TurningInlay =
        "M13 3.2H32.5Q34.8 3.2 34.8 5.5V15A19.8 19.8 0 0 1 15 34.8H5.5Q3.2 34.8 3.2 32.5V13A9.8 9.8 0 0 1 13 3.2Z";
    /// <summary>
    /// Differs from the turning stone only on the inner side, where a straight cut from (37, 22) to
    /// (22, 37) replaces the arc.
    /// </summary>
    private const string StayingStone = "M13 1H33Q37 1 37 5V22L22 37H5Q1 37 1 33V13A12 12 0 0 1 13 1Z";
    private const string StayingInlay = "M13 3.2H32.5Q34.8 3.2 34.8 5.5V21L21 34.8H5.5Q3.2 34.8 3.2 32.5V13A9.8 9.8 0 0 1 13 3.2Z";

    /// <summary>For each card type, the outline of its name plate and of the line above its rules text.</summary>
    private static readonly Dictionary<string, (string Plate, string Line)> Types = new()
    {
        ["attack"] = ("M22 9H234L248 22L234 35H22Z", "M8 260L108 246H148L248 260"),
        ["defend"] = ("M22 9H236A13 13 0 0 1 236 35H22Z", "M8 244C60 244 84 258 128 258S196 244 248 244"),
        ["buff"] = ("M22 9H234V35H22Z", "M8 250H101A27 27 0 0 1 155 250H248"),
        ["item"] = ("M22 9H238L246 17V27L238 35H22Z", "M8 243H74L84 252H172L182 243H248"),
        ["hero"] = ("M34 216H222L236 230L222 244H34L20 230Z", "M8 230H20M236 230H248"),
        ["combo"] = ("M22 9H232L241 15.5L250 22L241 28.5L232 35H22Z", "M8 252H60L74 238H182L196 252H248"),
    };

    /// <summary>
    /// Each inlay entry is one wire around the whole card, given by its distance from the edge and
    /// its width. The names go into the sprite names and are also compared as text in Trim and
    /// PearlOf, so a rename has to reach those too.
    /// </summary>
    private static readonly (string Name, string Metal, (float Inset, float Width)[] Inlay)[] Rarities =
    [
        ("common", Metals.Pewter, [(7.6f, 1.1f)]),
        ("uncommon", Metals.Copper, [(7.4f, 1.5f)]),
        ("rare", Metals.Gold, [(3, 0.8f), (7.2f, 1.7f)]),
        ("mythic", Metals.Opal, [(1.6f, 2.6f), (7.4f, 3)]),
    ];

    public static IEnumerable<SpriteRecipe> All()
    {
        yield return new("weight-stone", 44, 48, WeightStone, 4);
        foreach (var (order, (ramp, _)) in Orders.All)
        {
            // Stone takes corner as a parameter, and its delegate captures that copy. A delegate
            // made here would capture the loop variable itself, which is 4 by the end of the loop.
            // For corner 2 Placed flips both axes, so the point (1, 33) lands on (39, 7).
            for (var corner = 0; corner < 4; corner++)
            {
                yield return Stone(
                    $"stone-{order}-turns-{corner}",
                    Orders.EnamelOf(order),
                    corner,
                    TurningStone,
                    TurningInlay,
                    Metals.Gold
                );
                yield return Stone(
                    $"stone-{order}-stays-{corner}",
                    Orders.EnamelOf(order),
                    corner,
                    StayingStone,
                    StayingInlay,
                    Metals.Pewter
                );
            }
            yield return Edge(order, ramp);
            yield return Tile(order, ramp);
        }
        // Six types times four rarities give 24 trims. The delegates may use the loop variables
        // directly, since foreach makes new ones in each pass.
        foreach (var (type, (plate, line)) in Types)
        foreach (var (rarity, metal, inlay) in Rarities)
            yield return new($"trim-{type}-{rarity}", 256, 358, picture => Trim(picture, type, plate, line, rarity, metal, inlay), 2);
        // Two diamonds, the smaller laid over the larger, so that the outer one shows as a setting
        // around it.
        foreach (var (rarity, metal, _) in Rarities)
            yield return new(
                $"rarity-{rarity}",
                40,
                40,
                picture =>
                    picture
                        .Lay(
                            Carving.Metal with
                            {
                                Ramp = metal,
                                Pearl = PearlOf(rarity),
                                Depth = 6,
                                Softness = 0.4f,
                                ShadowSize = 1.6f,
                            },
                            "M20 2L33 20L20 38L7 20Z"
                        )
                        .Lay(
                            Carving.Metal with
                            {
                                Ramp = metal,
                                Pearl = PearlOf(rarity),
                                Depth = 16,
                                Softness = 0.3f,
                                Gain = 1.2f,
                                ShadowSize = 1,
                            },
                            "M20 9L28 20L20 31L12 20Z"
                        ),
                4
            );
        // Full strength up to 16 units from the centre and nothing from 23 on, just inside the
        // edge at 24. The factor keeps the glow at 0.8 even in the middle.
        yield return new(
            "premium-glow",
            48,
            48,
            picture =>
                picture.Red.ForEach((at, u, v) => picture.Block(at, (Colour)"#ffd24a", Smooth(23, 16, Hypot(u - 24f, v - 24f)) * 0.8f))
        );
    }

    /// <summary>Leaves that grow from both sides of the frame into the art.</summary>
    private static void MythicLeaves(Picture picture, Body metal)
    {
        // The roots lie on the left frame at x = 7 and are mirrored around 128 to 249. The three
        // lower leaves have negative turns and the two upper ones positive turns, so the groups
        // lean opposite ways.
        foreach (var (y, turn, length) in new[] { (196, -66, 30), (208, -54, 30), (220, -40, 28), (62, 62, 24), (50, 44, 24) })
            picture.Lay(
                metal with
                {
                    Depth = 6,
                    Swell = 0.4f,
                    Gain = 1.2f,
                },
                Shape.OfPath(SvgPaths.Leaf(length, 6), 7, y, turn) with
                {
                    Mirror = 128,
                }
            );
    }

    /// <summary>
    /// Null means no pearl, which is what the other rarities get. An unknown name also ends up
    /// there without an error.
    /// </summary>
    private static Ramp[]? PearlOf(string rarity) => rarity == "mythic" ? Metals.Pearl : null;

    /// <summary>What an item's weight is written on: an iron weight with a ring, unlike any corner.</summary>
    private static void WeightStone(Picture picture)
    {
        // The body starts at y = 13, while the ring reaches down to 9.5 + 6.4 = 15.9. The ring is
        // wired first, so the body covers its lower end and it seems to pass behind.
        const string outline = "M12 13H32Q35 13 35.6 16L41 42Q41.4 45 38 45H6Q2.6 45 3 42L8.4 16Q9 13 12 13Z";
        var copper = Carving.Metal with { Ramp = Metals.Copper, Gain = 1.3f, Depth = 4 };
        picture
            .Wire(copper, SvgPaths.Ellipse(22, 9.5f, 8, 6.4f), 3.2f)
            .Lay(Carving.Lacquer with { Ramp = Metals.Steel, Gain = 0.45f, Swell = 0.4f, ShadowSize = 1.4f }, outline)
            .Wire(copper, outline, 2.2f);
    }

    /// <summary>
    /// A corner stone. Corners count clockwise from the top left. A round gold stone marks a corner that rotates by
    /// itself, and an angular steel one a corner that stays.
    /// </summary>
    private static SpriteRecipe Stone(string name, Ramp ramp, int corner, string outline, string inlay, string metal) =>
        new(
            name,
            40,
            40,
            picture =>
                picture
                    .Lay(
                        Carving.Metal with
                        {
                            Ramp = metal,
                            Depth = 5,
                            Softness = 0.25f,
                            Flatness = 0.8f,
                            Gloss = 0.6f,
                            ShadowSize = 1.4f,
                        },
                        Placed(outline, corner)
                    )
                    .Lay(Carving.Enamel with { Ramp = ramp }, Placed(inlay, corner)),
            4
        );

    /// <summary>Stones are drawn for the top left corner and mirrored into the others; the light is not.</summary>
    private static Shape Placed(string path, int corner) =>
        new()
        {
            Path = path,
            X = corner is 1 or 2 ? 40 : 0,
            Y = corner is 2 or 3 ? 40 : 0,
            Wide = corner is 1 or 2 ? -1 : 1,
            Tall = corner is 2 or 3 ? -1 : 1,
        };

    /// <summary>
    /// The hole leaves a frame 8.5 units wide on every side: 8.5 + 239 = 247.5 and 8.5 + 341 =
    /// 349.5. Its corner radius is 13 - 8.5 = 4.5, which keeps that width around the corners.
    /// </summary>
    private static SpriteRecipe Edge(string order, Ramp ramp) =>
        new(
            $"edge-{order}",
            256,
            358,
            picture =>
                picture.Lay(
                    Carving.Enamel with
                    {
                        Ramp = ramp,
                        Relief = 1,
                        Swell = 0,
                        Depth = 7,
                        Rim = 0.3f,
                        Gloss = 0.4f,
                        Shine = 24,
                        Gain = 0.44f,
                        Side = 0.2f,
                        Mottle = 0.1f,
                        Tones = 0.1f,
                        Shadow = 0.8f,
                        ShadowSize = 2,
                    },
                    SvgPaths.Box(0, 0, 256, 358, 13) + SvgPaths.Hole(8.5f, 8.5f, 239, 341, 4.5f)
                ),
            2
        );

    /// <summary>The frame of a card in play: square, so that a card that turns keeps its place.</summary>
    private static SpriteRecipe Tile(string order, Ramp ramp) =>
        new(
            $"tile-{order}",
            100,
            100,
            picture =>
                picture
                    .Lay(
                        Carving.Enamel with
                        {
                            Ramp = ramp,
                            Relief = 1,
                            Swell = 0,
                            Depth = 6,
                            Softness = 0.4f,
                            Rim = 0.3f,
                            Gloss = 0.4f,
                            Shine = 24,
                            Gain = 0.5f,
                            Side = 0.2f,
                            Mottle = 0.2f,
                            Tones = 0.1f,
                            Shadow = 0.9f,
                            ShadowSize = 2,
                        },
                        SvgPaths.Box(2, 2, 96, 96, 12) + SvgPaths.Hole(8, 8, 84, 84, 6)
                    )
                    .Wire(Carving.Metal, SvgPaths.Box(7.4f, 7.4f, 85.2f, 85.2f, 7), 1.6f),
            4
        );

    /// <summary>
    /// Paints the name plate, the line above the rules text and the wires around the card, then the
    /// ornaments of the rarity. The rest of the card stays unpainted, so this can lie over other
    /// layers.
    /// </summary>
    private static void Trim(
        Picture picture,
        string type,
        string plate,
        string line,
        string rarity,
        string metal,
        (float Inset, float Width)[] inlay
    )
    {
        // Every wire and ornament below derives from this body, so the whole trim shares one metal
        // and one pearl.
        var wire = Carving.Metal with { Ramp = metal, Pearl = PearlOf(rarity), Softness = 0.18f, ShadowSize = 0.9f };
        picture.Lay(Carving.Lacquer, plate).Wire(wire, plate, 1.5f);
        // Follows the hero plate 3.6 units inside its upper and lower edges. These are fixed
        // numbers, so they must move along with the plate in Types.
        if (type == "hero")
            picture.Wire(wire, "M37.5 219.6H218.5L229 230L218.5 240.4H37.5L27 230Z", 0.6f);
        // Left open on the left side, unlike the closed line of the hero.
        if (type == "combo")
            picture.Wire(wire, "M26 12.2H231L244 22L231 31.8H26", 0.6f);
        picture.Wire(wire, line, 1.9f);
        // The corner radius shrinks as the wire moves inwards: 13 - 1.6 * 0.72 is about 11.8, and
        // at 7.4 it is about 7.7. An inset above 18 would make it negative.
        foreach (var (inset, width) in inlay)
            picture.Wire(wire, SvgPaths.Box(inset, inset, 256 - 2 * inset, 358 - 2 * inset, 13 - inset * 0.72f), width);

        // Studs are gathered first and laid together at the end, so they share one body and lie
        // over the wires and leaves.
        List<Shape> studs = [];
        // The tests add up: uncommon gets one pair, rare three pairs, and mythic those three plus
        // a diamond at the top and one at the bottom, eight shapes in all.
        if (rarity != "common")
            Stud(179, 7);
        if (rarity is "rare" or "mythic")
        {
            Stud(120, 4.4f);
            Stud(238, 4.4f);
        }
        if (rarity == "mythic")
            studs.AddRange([new() { Path = "M104 350.4L128 346.4L152 350.4L128 357Z" }, new() { Path = "M104 8L128 1L152 8L128 12Z" }]);
        // Must come before the studs are laid, or the leaves would cover the ones they touch.
        if (rarity == "mythic")
            MythicLeaves(picture, wire);
        // A common card has no studs, so nothing is laid.
        if (studs.Count > 0)
            picture.Lay(wire with { Depth = 6 }, [.. studs]);

        // Adds a pair of diamonds to the list and paints nothing itself. A size of 7 gives a
        // height of 14 and a half width of 7 * 0.62 = 4.34.
        void Stud(float y, float size)
        {
            // The two positions mirror each other, since 256 - 7.4 = 248.6, and they sit on or
            // close to the inner wire. The path is formatted with the invariant culture because a
            // decimal comma, as in 4,34, would be read as two numbers.
            foreach (var x in (ReadOnlySpan<float>)[7.4f, 248.6f])
                studs.Add(
                    new()
                    {
                        Path = FormattableString.Invariant($"M0 {-size}L{size * 0.62f} 0L0 {size}L{-size * 0.62f} 0Z"),
                        X = x,
                        Y = y,
                    }
                );
        }
    }
}
