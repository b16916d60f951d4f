/*
 * Defines the materials of the interface and the calls that lay them on a picture. The bodies are
 * variations of one plain body, made with record copies. The Lay methods copy a body again, give
 * it shapes or a stencil, draw it and return the picture, so that calls can be chained. Metals and
 * Orders below hold colours as ramp text, which turns into a Ramp through its conversion from
 * string.
 */
using SkiaSharp;

namespace Art;

/// <summary>How things of the interface are made: small carved pieces under one warm lamp from the upper left.</summary>
public static class Carving
{
    /// <summary>
    /// Direction of the light, with y growing downwards, so the two negative numbers mean left and
    /// up. Its length is about 0.997, close to a unit vector. It must stand before Plain, because
    /// static fields are set in the order they are written and Plain reads it.
    /// </summary>
    public static readonly float[] Lamp = [-0.5f, -0.62f, 0.6f];

    /// <summary>
    /// The base of the four bodies below: what they do not set comes from here, so a change reaches
    /// them all unless they override it. It must stay above them for the same reason of order.
    /// Enamel names no ramp, which leaves its colour to the code that uses it.
    /// </summary>
    private static readonly Body Plain = new()
    {
        Surface = "smooth", Close = 0, Holes = 0, Key = Lamp, Side = 0.1f, Fall = 0.1f, Mottle = 0.08f, Tones = 0.15f, RimPower = 2.2f,
    };

    /// <summary>Polished metal with a bevelled edge.</summary>
    public static readonly Body Metal = Plain with
    {
        Metal = true,
        Ramp = Metals.Gold,
        Relief = 1,
        Swell = 0,
        Depth = 3,
        Softness = 0.2f,
        Flatness = 0.6f,
        Rim = 0.4f,
        Gloss = 0.7f,
        Shadow = 0.9f,
        ShadowSize = 1,
    };

    /// <summary>Coloured glass on metal, slightly domed.</summary>
    public static readonly Body Enamel = Plain with
    {
        Relief = 0,
        Swell = 0.45f,
        Softness = 0.5f,
        Flatness = 0.9f,
        Rim = 0.2f,
        Gloss = 0.25f,
        Shine = 30,
        Gain = 0.62f,
    };

    /// <summary>A bright figure that stands on enamel or lacquer.</summary>
    public static readonly Body Ivory = Plain with
    {
        Ramp = Metals.Ivory,
        Relief = 1,
        Swell = 0.2f,
        Depth = 3,
        Softness = 0.22f,
        Flatness = 0.9f,
        Rim = 0.3f,
        Gloss = 0.3f,
        Shadow = 1,
        ShadowSize = 0.9f,
    };

    /// <summary>Dark polished lacquer, the ground of everything that holds text.</summary>
    public static readonly Body Lacquer = Plain with
    {
        Ramp = "#030206 #0C0912 #1B1624 #2C2436 #6C6080",
        Relief = 0,
        Swell = 0.2f,
        Softness = 0.6f,
        Flatness = 1,
        Gain = 0.8f,
        Rim = 0.2f,
        Gloss = 0.12f,
        Shadow = 1,
        ShadowSize = 2.4f,
    };

    /// <summary>
    /// The copy made by with leaves the shared body untouched, so one static body can serve many
    /// calls with different shapes.
    /// </summary>
    public static Picture Lay(this Picture picture, Body body, params Shape[] shapes)
    {
        (body with { Shapes = shapes }).Draw(picture);
        return picture;
    }

    public static Picture Lay(this Picture picture, Body body, string path) => picture.Lay(body, new Shape { Path = path });

    /// <summary>
    /// For outlines that are easier to draw than to describe as shapes: the drawing becomes a
    /// stencil, and the stencil becomes the body's coverage.
    /// </summary>
    public static Picture Lay(this Picture picture, Body body, Action<SKCanvas, SKPaint> draw)
    {
        (body with { Coverage = picture.Stencil(draw) }).Draw(picture);
        return picture;
    }

    /// <summary>A wire along an outline.</summary>
    public static Picture Wire(this Picture picture, Body body, string path, float width) => picture.Lay(body, (canvas, paint) => Stroke(canvas, paint, path, width));

    /// <summary>
    /// Meant for use inside a Lay callback, as Wire does. The path is SVG path data, and the parsed
    /// outline is released on return.
    /// </summary>
    public static void Stroke(SKCanvas canvas, SKPaint paint, string path, float width)
    {
        using var outline = SKPath.ParseSvgPathData(path);
        paint.IsStroke = true;
        paint.StrokeWidth = width;
        canvas.DrawPath(outline, paint);
        // The paint belongs to the caller and may be used again. Fill does not set the mode
        // itself, so without this reset a Fill after a Stroke would draw an outline. The stroke
        // width stays changed.
        paint.IsStroke = false;
    }

    /// <summary>
    /// Relies on the paint being in fill mode, the state in which Stroke leaves it.
    /// </summary>
    public static void Fill(SKCanvas canvas, SKPaint paint, string path)
    {
        using var outline = SKPath.ParseSvgPathData(path);
        canvas.DrawPath(outline, paint);
    }
}

/// <summary>
/// Ramps for the interface, from dark to glint, kept apart from the named ones in Ramps: Gold here
/// and "gold" there are different colours.
/// </summary>
public static class Metals
{
    /// <summary>
    /// These are colour texts, not names that Ramp can look up, so data files cannot refer to them
    /// as "Steel" or "Opal". Assigning one to a Ramp parses it, and a mistyped colour throws at
    /// that point.
    /// </summary>
    public const string
        Gold = "#1C0C04 #5C3412 #B87C30 #F0C868 #FFFBE0",
        Steel = "#0A0C12 #2C3440 #687484 #B0BCC8 #FFFFFF",
        Ivory = "#3A2C20 #8C7458 #D0BC94 #F4E8C8 #FFFFFF",
        Lacquer = "#050308 #0E0A14 #1C1626 #3A3048 #7C7090",
        Copper = "#180606 #54180E #A8442A #E88A64 #FFE0D0",
        Verdigris = "#04100E #123C34 #2C8470 #7AD0B4 #EAFFF4",
        Pewter = "#0C0C10 #30323A #6C7078 #AAB0B8 #F4F8FC",
        Opal = "#1C1430 #5C4C9C #B48CD8 #F4C8E0 #FFFFFF",
        Blood = "#140204 #48060C #A81420 #E84C44 #FFD0B8",
        Bronze = "#140804 #46220E #8E5426 #D2945A #FFE6C4",
        Diamond = "#04182C #0C5C88 #28B4D8 #90F0F8 #FFFFFF";

    /// <summary>Mother-of-pearl runs through pink, gold and aqua.</summary>
    public static readonly Ramp[] Pearl = ["#1C0C2C #6C2C7C #D070C8 #FFC0EC #FFFFFF", "#1C1404 #6C5018 #D0A848 #FFEAA8 #FFFFFF", "#04182C #145C7C #48B8D8 #B8F4FF #FFFFFF"];
}

/// <summary>The six orders, those without one, and what belongs to them.</summary>
public static class Orders
{
    /// <summary>
    /// Keyed by order, with exact case. The ramp is still text here and is checked only when it is
    /// converted.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, (string Ramp, string Icon)> All = new Dictionary<string, (string, string)>
    {
        ["astral"] = ("#0A0824 #221C64 #4A3CC0 #8C7CFF #E0DCFF", "moon-orbit"),
        ["dread"] = ("#16020C #4A0A2C #9A1C58 #E05C94 #FFD0E4", "horned-skull"),
        ["mountain"] = ("#180502 #501406 #B03C12 #F0803C #FFDCB0", "mountains"),
        ["nature"] = ("#031006 #0C3C18 #22802C #6CC850 #E8FFC0", "oak-leaf"),
        ["storm"] = ("#02101C #083C5C #1280B8 #54C8F0 #D8F8FF", "lightning-storm"),
        ["tech"] = ("#120C02 #443208 #A07C14 #E8C444 #FFF8C8", "gears"),
        ["none"] = ("#0A0A0E #26262E #5C5C66 #A0A0A8 #ECECF0", "card-joker"),
    };

    /// <summary>Element: its order and its sign.</summary>
    public static readonly IReadOnlyDictionary<string, (string Order, string Icon)> Elements = new Dictionary<string, (string, string)>
    {
        // The first value is a key of the table above, so renaming an order means changing both.
        // "fire" leads to "mountain", whose ramp runs from #180502 to #FFDCB0, while the icon
        // "flame" is its own. Elements without an order lead to "none", which has a ramp and an
        // icon like the rest.
        ["gravity"] = ("astral", "orbital"),
        ["lunar"] = ("astral", "moon"),
        ["solar"] = ("astral", "sun"),
        ["death"] = ("dread", "death-skull"),
        ["poison"] = ("dread", "bubbling-flask"),
        ["shadow"] = ("dread", "cowled"),
        ["crystal"] = ("mountain", "crystal-growth"),
        ["earth"] = ("mountain", "peaks"),
        ["fire"] = ("mountain", "flame"),
        ["animals"] = ("nature", "paw"),
        ["forest"] = ("nature", "three-leaves"),
        ["soul"] = ("nature", "spark-spirit"),
        ["air"] = ("storm", "whirlwind"),
        ["lightning"] = ("storm", "power-lightning"),
        ["water"] = ("storm", "drop"),
        ["explosives"] = ("tech", "unlit-bomb"),
        ["mechanical"] = ("tech", "cog"),
        ["time"] = ("tech", "hourglass"),
        ["unaligned"] = ("none", "hand"),
        ["any"] = ("none", "polar-star"),
    };
}
