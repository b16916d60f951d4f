using System.Globalization;
using SkiaSharp;

namespace Art;

/// <summary>An icon or a drawn outline, set somewhere in a picture.</summary>
public sealed record Shape
{
    /// <summary>A named icon, drawn <see cref="Size"/> units wide around its place.</summary>
    public string? Icon { get; init; }

    /// <summary>An outline in SVG's words, in units around its place.</summary>
    public string? Path { get; init; }

    /// <summary>A fir tree of its own growth for every number.</summary>
    public int? Fir { get; init; }

    public float X { get; init; }

    public float Y { get; init; }

    public float Size { get; init; } = 100;

    /// <summary>For drawn outlines, which have a size already.</summary>
    public float Scale { get; init; } = 1;

    public float Turn { get; init; }

    public bool Flip { get; init; }

    public float Lean { get; init; }

    public float Wide { get; init; } = 1;

    public float Tall { get; init; } = 1;

    /// <summary>Takes away from the shapes before it.</summary>
    public bool Erase { get; init; }

    public void Fill(SKCanvas canvas, SKPaint paint, Icons icons)
    {
        canvas.Save();
        canvas.Concat(Placement());
        paint.BlendMode = Erase ? SKBlendMode.DstOut : SKBlendMode.SrcOver;
        if (Icon is not null)
            canvas.DrawPath(icons[Icon], paint);
        else
            using (var path = SKPath.ParseSvgPathData(Path ?? Drawn.Fir(Fir ?? 0)))
                canvas.DrawPath(path, paint);
        paint.BlendMode = SKBlendMode.SrcOver;
        canvas.Restore();
    }

    /// <summary>Where a place on the icon (0 to 512) lies in the picture.</summary>
    public SKPoint Find(float x, float y) => Placement().MapPoint(x, y);

    /// <summary>What the shape covers in the picture.</summary>
    public SKRect Extent(Icons icons)
    {
        using var drawn = Icon is null ? SKPath.ParseSvgPathData(Path ?? Drawn.Fir(Fir ?? 0)) : null;
        using var placed = new SKPath();
        (drawn ?? icons[Icon!]).Transform(Placement(), placed);
        return placed.TightBounds;
    }

    private SKMatrix Placement()
    {
        var scale =
            Icon is not null ? Size / 512
            : Fir is not null ? Size / 116
            : Scale;
        var matrix = SKMatrix
            .CreateTranslation(X, Y)
            .PreConcat(SKMatrix.CreateRotationDegrees(Turn))
            .PreConcat(SKMatrix.CreateSkew(Lean, 0))
            .PreConcat(SKMatrix.CreateScale((Flip ? -scale : scale) * Wide, scale * Tall));
        return Icon is not null ? matrix.PreConcat(SKMatrix.CreateTranslation(-256, -256)) : matrix;
    }
}

/// <summary>Outlines that are drawn by rule.</summary>
public static class Drawn
{
    public static string Circle(float x, float y, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x - radius} {y}a{radius} {radius} 0 1 0 {2 * radius} 0a{radius} {radius} 0 1 0 {-2 * radius} 0Z"
        );

    public static string Ring(float x, float y, float outer, float inner) =>
        Circle(x, y, outer)
        + string.Create(
            CultureInfo.InvariantCulture,
            $"M{x - inner} {y}a{inner} {inner} 0 1 1 {2 * inner} 0a{inner} {inner} 0 1 1 {-2 * inner} 0Z"
        );

    public static string Box(float x, float y, float width, float height, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x + radius} {y}H{x + width - radius}A{radius} {radius} 0 0 1 {x + width} {y + radius}V{y + height - radius}A{radius} {radius} 0 0 1 {x + width - radius} {y + height}H{x + radius}A{radius} {radius} 0 0 1 {x} {y + height - radius}V{y + radius}A{radius} {radius} 0 0 1 {x + radius} {y}Z"
        );

    /// <summary>The same box the other way round: after a larger one it is a hole.</summary>
    public static string Hole(float x, float y, float width, float height, float radius) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"M{x + radius} {y}A{radius} {radius} 0 0 0 {x} {y + radius}V{y + height - radius}A{radius} {radius} 0 0 0 {x + radius} {y + height}H{x + width - radius}A{radius} {radius} 0 0 0 {x + width} {y + height - radius}V{y + radius}A{radius} {radius} 0 0 0 {x + width - radius} {y}Z"
        );

    public static string Fir(int seed)
    {
        var random = new SeededRandom(seed * 97 + 5);
        var path = new System.Text.StringBuilder("M0 -56");
        var left = new List<string>();
        for (var i = 0; i < 10; i++)
        {
            float y = -50 + i * 9.6f,
                branch = 4 + i * 2.6f + random.Next() * 2.4f,
                notch = branch * (0.42f + random.Next() * 0.14f);
            left.Add(Point(-branch - random.Next() * 2, y + 9 + random.Next() * 3));
            left.Add(Point(-notch, y + 8));
            path.Append(Point(branch + random.Next() * 2, y + 9 + random.Next() * 3)).Append(Point(notch, y + 8));
        }
        left.Reverse();
        return path.Append("L3 50L3 60L-3 60L-3 50").AppendJoin("", left).Append('Z').ToString();

        static string Point(float x, float y) => string.Create(CultureInfo.InvariantCulture, $"L{x:0.0} {y:0.0}");
    }
}
