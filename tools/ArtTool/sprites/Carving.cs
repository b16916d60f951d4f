using SkiaSharp;

namespace Art;

/// <summary>The materials of UI sprites, which look carved and are lit by one warm lamp from the upper left.</summary>
public static class Carving
{
    public static readonly float[] Lamp = [-0.5f, -0.62f, 0.6f];

    private static readonly Body Plain = new()
    {
        Surface = "smooth",
        Close = 0,
        Holes = 0,
        Key = Lamp,
        Side = 0.1f,
        Fall = 0.1f,
        Mottle = 0.08f,
        Tones = 0.15f,
        RimPower = 2.2f,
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

    /// <summary>Nearly white, for signs that must be read at a few pixels.</summary>
    public static readonly Body BrightIvory = Ivory with { Gain = 1.9f, Depth = 2, Swell = 0.1f, Cavity = 0.2f };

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

    /// <summary>The heavier metal of large ornaments.</summary>
    public static readonly Body Gilt = Metal with { Depth = 5, Softness = 0.25f, Flatness = 0.7f, ShadowSize = 1.4f };

    /// <summary>Hanging cloth with soft folds.</summary>
    public static readonly Body Cloth = Plain with
    {
        Surface = "cloth",
        SurfaceScale = 2.6f,
        Bump = 2.4f,
        Relief = 0.6f,
        Swell = 0.12f,
        Depth = 16,
        Rim = 0.2f,
        Shadow = 1,
        ShadowSize = 3,
    };

    public static Picture Lay(this Picture picture, Body body, params Shape[] shapes)
    {
        (body with { Shapes = shapes }).Draw(picture);
        return picture;
    }

    public static Picture Lay(this Picture picture, Body body, string path) => picture.Lay(body, new Shape { Path = path });

    public static Picture Lay(this Picture picture, Body body, Action<SKCanvas, SKPaint> draw)
    {
        (body with { Coverage = picture.Stencil(draw) }).Draw(picture);
        return picture;
    }

    /// <summary>One flat face of a cut stone. It is a little brighter towards the lamp.</summary>
    public static void Facet(this Picture picture, Ramp colour, Shape outline, float brightness)
    {
        var cover = picture.Stencil([outline, outline with { Stroke = 0.3f }]);
        var fall = 0.22f / picture.Width;
        cover.ForEach((at, u, v) => picture.Block(at, colour.At((1.16f - (u + v) * fall) * brightness), cover.Read(at)));
    }

    /// <summary>A wire along an outline.</summary>
    public static Picture Wire(this Picture picture, Body body, string path, float width) =>
        picture.Lay(body, (canvas, paint) => Stroke(canvas, paint, path, width));

    public static void Stroke(SKCanvas canvas, SKPaint paint, string path, float width)
    {
        using var outline = SKPath.ParseSvgPathData(path);
        paint.IsStroke = true;
        paint.StrokeWidth = width;
        canvas.DrawPath(outline, paint);
        paint.IsStroke = false;
    }

    public static void Fill(SKCanvas canvas, SKPaint paint, string path)
    {
        using var outline = SKPath.ParseSvgPathData(path);
        canvas.DrawPath(outline, paint);
    }
}
