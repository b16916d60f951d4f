/*
 * Turns tables of names, icons and colour ramps into sprite recipes for signs, orders, card packs
 * and currencies. All walks the Signs table, then the orders, then three currencies, and each
 * recipe keeps a delegate that lays bodies from Carving on the picture when it is drawn. Layers go
 * from back to front, so the order of the chained Lay calls decides what covers what. Single signs
 * share the Carved body, while crests, packs and currencies adjust the stock bodies for each
 * layer.
 */
namespace Art;

/// <summary>The UI's emblems, each one icon in one material. They are named by meaning, not by shape.</summary>
public static class Emblems
{
    /// <summary>
    /// The key becomes the sprite's name, so it must also differ from the order, pack and currency
    /// names made below. This initializer assigns through the indexer: a repeated key replaces the
    /// earlier entry without an error. Icons may repeat, as the cog does for settings and
    /// family-machine.
    /// </summary>
    private static readonly Dictionary<string, (string Icon, string Metal)> Signs = new()
    {
        // Kinds of cards
        ["type-item"] = ("knapsack", Metals.Copper),
        ["type-hero"] = ("crown", Metals.Gold),
        ["type-combo"] = ("linked-rings", Metals.Gold),
        ["weight"] = ("anvil", Metals.Steel),
        ["heart"] = ("hearts", Metals.Blood),

        // Places
        ["play"] = ("crossed-swords", Metals.Gold),
        ["collection"] = ("card-random", Metals.Gold),
        ["decks"] = ("card-draw", Metals.Ivory),
        ["store"] = ("shop", Metals.Gold),
        ["profile"] = ("visored-helm", Metals.Steel),
        ["friends"] = ("three-friends", Metals.Ivory),
        ["loot"] = ("locked-chest", Metals.Gold),
        ["mail"] = ("envelope", Metals.Ivory),
        ["settings"] = ("cog", Metals.Steel),
        ["missions"] = ("scroll-unfurled", Metals.Ivory),
        ["achievements"] = ("laurels-trophy", Metals.Gold),
        ["leaderboard"] = ("podium", Metals.Gold),
        ["news"] = ("ringing-bell", Metals.Gold),
        ["rules"] = ("open-book", Metals.Ivory),
        ["scan"] = ("photo-camera", Metals.Ivory),
        ["training"] = ("target-dummy", Metals.Copper),
        ["casual"] = ("campfire", Metals.Copper),
        ["ranked"] = ("laurel-crown", Metals.Gold),
        ["challenge"] = ("throwing-ball", Metals.Steel),
        ["private"] = ("plain-padlock", Metals.Steel),
        ["history"] = ("backward-time", Metals.Ivory),

        // Actions
        ["close"] = ("cross-mark", Metals.Ivory),
        ["accept"] = ("check-mark", Metals.Ivory),
        ["add"] = ("health-normal", Metals.Ivory),
        ["return"] = ("return-arrow", Metals.Ivory),
        ["next"] = ("plain-arrow", Metals.Ivory),
        ["search"] = ("magnifying-glass", Metals.Ivory),
        ["filter"] = ("funnel", Metals.Ivory),
        ["info"] = ("info", Metals.Ivory),
        ["edit"] = ("quill", Metals.Ivory),
        ["copy"] = ("card-exchange", Metals.Ivory),
        ["share"] = ("share", Metals.Ivory),
        ["delete"] = ("trash-can", Metals.Ivory),
        ["refresh"] = ("clockwise-rotation", Metals.Ivory),
        ["save"] = ("tied-scroll", Metals.Ivory),
        ["lock"] = ("padlock", Metals.Gold),
        ["unlocked"] = ("padlock-open", Metals.Gold),
        ["chat"] = ("chat-bubble", Metals.Ivory),
        ["give-up"] = ("flying-flag", Metals.Copper),
        ["craft"] = ("anvil-impact", Metals.Gold),
        ["gift"] = ("present", Metals.Gold),
        ["sound-on"] = ("sound-on", Metals.Ivory),
        ["sound-off"] = ("sound-off", Metals.Ivory),
        ["music"] = ("musical-notes", Metals.Ivory),
        ["eye"] = ("semi-closed-eye", Metals.Ivory),

        // States
        ["star"] = ("polar-star", Metals.Gold),
        ["ability"] = ("star-swirl", Metals.Gold),
        ["skull"] = ("death-skull", Metals.Ivory),
        ["victory"] = ("laurels", Metals.Gold),
        ["defeat"] = ("broken-shield", Metals.Steel),
        ["time"] = ("hourglass", Metals.Gold),
        ["online"] = ("world", Metals.Verdigris),
        ["offline"] = ("night-sleep", Metals.Pewter),
        ["warning"] = ("hazard-sign", Metals.Gold),
        ["connection"] = ("mesh-network", Metals.Ivory),
        ["experience"] = ("upgrade", Metals.Gold),
        ["rank"] = ("rank-3", Metals.Gold),
        ["hands"] = ("shaking-hands", Metals.Ivory),
        ["wave"] = ("wave-crest", Metals.Diamond),

        // Families of cards
        ["family-beast"] = ("paw", Metals.Ivory),
        ["family-burrowkin"] = ("war-pick", Metals.Ivory),
        ["family-elemental"] = ("flame", Metals.Ivory),
        ["family-insectoid"] = ("gold-scarab", Metals.Ivory),
        ["family-tinkerling"] = ("spanner", Metals.Ivory),
        ["family-location"] = ("stone-tower", Metals.Ivory),
        ["family-machine"] = ("cog", Metals.Ivory),
        ["family-robot"] = ("vintage-robot", Metals.Ivory),
        ["family-gloamling"] = ("cowled", Metals.Ivory),
        ["family-undead"] = ("death-skull", Metals.Ivory),
    };

    /// <summary>
    /// Runs lazily, one recipe per step. The loop variables are new in each round, so every
    /// delegate keeps the name, icon and ramp of its own entry.
    /// </summary>
    public static IEnumerable<SpriteRecipe> All()
    {
        // An icon of size 34 centred in a canvas of 40 leaves a margin of 3 on each side, which
        // gives the shadow some room. Keep that margin when changing either size.
        foreach (var (name, (icon, metal)) in Signs)
            yield return new(
                name,
                40,
                40,
                picture =>
                    picture.Lay(
                        Carved(metal),
                        new Shape
                        {
                            Icon = icon,
                            X = 20,
                            Y = 20,
                            Size = 34,
                        }
                    ),
                4
            );
        // Each order yields three sprites from the same icon: a coloured crest, a plain sign and a
        // pack. An entry added to Orders.All therefore gets the full set without changes here.
        foreach (var (order, (ramp, icon)) in Orders.All)
        {
            yield return new($"order-{order}", 60, 60, picture => Crest(picture, ramp, icon), 4);
            // Uses the frame, size and ivory material of the signs above, so it matches them when
            // shown in a row. The order's ramp plays no part in it.
            yield return new(
                $"order-{order}-plain",
                40,
                40,
                picture =>
                    picture.Lay(
                        Carved(Metals.Ivory),
                        new Shape
                        {
                            Icon = icon,
                            X = 20,
                            Y = 20,
                            Size = 34,
                        }
                    ),
                4
            );
            yield return Pack($"pack-{order}", ramp, icon);
        }
        // The domed disc comes first, then the rim and crown together as one raised layer. The
        // ring's outer radius equals the disc's 17, so their edges coincide; change both together.
        // Its inner radius of 14 leaves an opening 28 wide for the crown of size 21.
        yield return Currency(
            "coin",
            picture =>
                picture
                    .Lay(
                        Carving.Metal with
                        {
                            Relief = 0,
                            Swell = 0.35f,
                            Softness = 0.5f,
                            Shadow = 0.8f,
                            ShadowSize = 1.2f,
                        },
                        SvgPaths.Circle(20, 20, 17)
                    )
                    .Lay(
                        Carving.Metal with
                        {
                            Gloss = 0.8f,
                            ShadowSize = 0.7f,
                        },
                        new Shape { Path = SvgPaths.Ring(20, 20, 17, 14) },
                        new Shape
                        {
                            Icon = "crown",
                            X = 20,
                            Y = 20,
                            Size = 21,
                        }
                    )
        );
        // Starts from Ivory rather than Metal, so the metal setting stays off, and swaps in the
        // Diamond ramp and a crystal surface. The outline spans 8 to 32 across and 2 to 38 down,
        // which centres it on (20, 20).
        yield return Currency(
            "shard",
            picture =>
                picture.Lay(
                    Carving.Ivory with
                    {
                        Ramp = Metals.Diamond,
                        Surface = "crystal",
                        SurfaceScale = 0.42f,
                        Bump = 0.5f,
                        Swell = 0.5f,
                        Relief = 0.8f,
                        Depth = 20,
                        Gloss = 0.9f,
                        Shadow = 0.8f,
                        ShadowSize = 1.2f,
                    },
                    "M20 2L32 13L27 32L20 38L12 31L8 12Z"
                )
        );
        // The icon is 36 wide instead of the signs' 34, so its margin is only 2. The shadow
        // settings are those of Ivory.
        yield return Currency(
            "dust",
            picture =>
                picture.Lay(
                    Carving.Ivory with
                    {
                        Ramp = Metals.Opal,
                        Depth = 4,
                        Gloss = 0.5f,
                    },
                    new Shape
                    {
                        Icon = "sparkles",
                        X = 20,
                        Y = 20,
                        Size = 36,
                    }
                )
        );
    }

    /// <summary>
    /// The material of all single signs. The Metal flag is worked out from the ramp: the pattern
    /// compares strings by value, so Ivory and Blood turn it off and every other ramp, Diamond
    /// included, leaves it on. A new ramp that should not shine like metal has to be added to the
    /// pattern. Rim and shadow strength come from Carving.Metal even for ivory signs.
    /// </summary>
    private static Body Carved(string metal) =>
        Carving.Metal with
        {
            Ramp = metal,
            Metal = metal is not (Metals.Ivory or Metals.Blood),
            Close = 1.6f,
            Holes = 3,
            Swell = 0.3f,
            Depth = 4,
            Softness = 0.22f,
            Flatness = 0.8f,
            Gloss = 0.6f,
            ShadowSize = 1.1f,
            Gap = "#5c4c48",
        };

    /// <summary>
    /// Fixes the 40 by 40 frame that the currencies share with the signs, so the drawing delegates
    /// can count on (20, 20) as the centre.
    /// </summary>
    private static SpriteRecipe Currency(string name, Action<Picture> draw) => new(name, 40, 40, draw, 4);

    /// <summary>An order's arms: a cut stone in gold, its sign in ivory.</summary>
    private static void Crest(Picture picture, string ramp, string icon)
    {
        // Serves both the gold back and the stone, so the two always match in shape. The stone is
        // scaled by 0.86 from the origin, and the offset 4.2 brings it back to the middle: 30 *
        // 0.86 + 4.2 = 30. That leaves a gold border about 3 units wide at the sides and nearly 4
        // at the bottom.
        const string outline = "M30 3L52 11V32C52 44 42 52 30 57C18 52 8 44 8 32V11Z";
        picture
            .Lay(Carving.Metal with { Depth = 6, Softness = 0.3f, ShadowSize = 2 }, outline)
            .Lay(
                Carving.Enamel with
                {
                    Ramp = ramp,
                    Swell = 0.6f,
                    Gain = 0.72f,
                    Gloss = 0.4f,
                },
                new Shape
                {
                    Path = outline,
                    X = 4.2f,
                    Y = 4,
                    Wide = 0.86f,
                    Tall = 0.86f,
                }
            )
            .Lay(
                Carving.Ivory,
                new Shape
                {
                    Icon = icon,
                    X = 30,
                    Y = 28,
                    Size = 31,
                }
            );
    }

    /// <summary>A sealed pack of cards in the colours of an order.</summary>
    private static SpriteRecipe Pack(string name, string ramp, string icon) =>
        new(
            name,
            120,
            168,
            picture =>
            {
                // Only this layer takes the order's ramp; the fittings and the dark medallion are
                // alike on every pack. The cloth surface gives the enamel its creases.
                var foil = Carving.Enamel with
                {
                    Ramp = ramp,
                    Surface = "cloth",
                    SurfaceScale = 1.6f,
                    Bump = 0.5f,
                    Relief = 0.6f,
                    Depth = 14,
                    Swell = 0.2f,
                    Softness = 0.6f,
                    Gloss = 0.5f,
                    Gain = 0.7f,
                    Shadow = 1,
                    ShadowSize = 4,
                };
                // The layers are the foil with zigzag ends, two wires as crimps, the ring, the
                // dark disc and the icon. The foil keeps 8 units clear above and below, twice its
                // shadow size. The wires lie 22 units from either end, and the medallion is
                // centred on (60, 84), the middle of the canvas. The disc's radius of 32.6 is
                // slightly more than the ring's inner 32.4, so the two overlap and no foil shows
                // between them.
                picture
                    .Lay(
                        foil,
                        "M10 12L14 8L18 12L22 8L26 12L30 8L34 12L38 8L42 12L46 8L50 12L54 8L58 12L62 8L66 12L70 8L74 12L78 8L82 12L86 8L90 12L94 8L98 12L102 8L106 12L110 8V160L106 156L102 160L98 156L94 160L90 156L86 160L82 156L78 160L74 156L70 160L66 156L62 160L58 156L54 160L50 156L46 160L42 156L38 160L34 156L30 160L26 156L22 160L18 156L14 160L10 156Z"
                    )
                    .Wire(Carving.Metal, "M10 22H110M10 146H110", 1.4f)
                    .Lay(Carving.Metal with { Depth = 5, ShadowSize = 2.4f }, SvgPaths.Ring(60, 84, 36, 32.4f))
                    .Lay(
                        Carving.Enamel with
                        {
                            Ramp = "#020308 #07091C #10153C #262E70 #7078C0",
                            Gain = 0.6f,
                        },
                        SvgPaths.Circle(60, 84, 32.6f)
                    )
                    .Lay(
                        Carving.Ivory with
                        {
                            Depth = 5,
                            ShadowSize = 1.6f,
                        },
                        new Shape
                        {
                            Icon = icon,
                            X = 60,
                            Y = 84,
                            Size = 44,
                        }
                    );
            },
            3
        );
}
