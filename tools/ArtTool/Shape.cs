using SkiaSharp;

namespace Art;

/// <summary>An icon or an SVG path, with its position and transform in an image.</summary>
public sealed record Shape
{
    /// <summary>A named icon, drawn <see cref="Size"/> units wide around its place.</summary>
    public string? Icon { get; init; }

    /// <summary>SVG path data, in units around the shape's position.</summary>
    public string? Path { get; init; }

    /// <summary>The name of one of our own outlines in content/art/outlines.json. It is placed like <see cref="Path"/>.</summary>
    public string? Outline { get; init; }

    /// <summary>The seed of a generated fir tree.</summary>
    public int? Fir { get; init; }

    public float X { get; init; }

    public float Y { get; init; }

    public float Size { get; init; } = 100;

    /// <summary>The scale of a path or outline. An icon uses <see cref="Size"/> instead.</summary>
    public float Scale { get; init; } = 1;

    public float Turn { get; init; }

    public bool Flip { get; init; }

    public float Lean { get; init; }

    public float Wide { get; init; } = 1;

    public float Tall { get; init; } = 1;

    /// <summary>Whether this shape is subtracted from the shapes before it.</summary>
    public bool Erase { get; init; }

    /// <summary>The width of a line along the outline, in the outline's own units. At 0 the outline is filled.</summary>
    public float Stroke { get; init; }

    /// <summary>The x of a vertical axis in the picture. The shape is drawn a second time, mirrored about it.</summary>
    public float? Mirror { get; init; }

    public static Shape OfIcon(string icon, float x, float y, float size) =>
        new()
        {
            Icon = icon,
            X = x,
            Y = y,
            Size = size,
        };

    public static Shape OfPath(string path, float x = 0, float y = 0, float turn = 0, float scale = 1) =>
        new()
        {
            Path = path,
            X = x,
            Y = y,
            Turn = turn,
            Scale = scale,
        };

    public static Shape OfLine(string path, float width) => new() { Path = path, Stroke = width };

    public Shape MovedRight(float distance) => this with { X = X + distance, Mirror = Mirror + distance };

    public void Fill(SKCanvas canvas, SKPaint paint, Icons icons)
    {
        FillOnce(canvas, paint, icons);
        if (Mirror is not { } axis)
            return;
        canvas.Save();
        canvas.Scale(-1, 1, axis, 0);
        FillOnce(canvas, paint, icons);
        canvas.Restore();
    }

    private void FillOnce(SKCanvas canvas, SKPaint paint, Icons icons)
    {
        canvas.Save();
        canvas.Concat(Placement());
        paint.IsStroke = Stroke > 0;
        paint.StrokeWidth = Stroke;
        paint.BlendMode = Erase ? SKBlendMode.DstOut : SKBlendMode.SrcOver;
        if ((Icon ?? Outline) is { } name)
            canvas.DrawPath(icons[name], paint);
        else
            using (var path = SKPath.ParseSvgPathData(Path ?? SvgPaths.Fir(Fir ?? 0)))
                canvas.DrawPath(path, paint);
        paint.BlendMode = SKBlendMode.SrcOver;
        paint.IsStroke = false;
        canvas.Restore();
    }

    /// <summary>Where a place on the icon (0 to 512) lies in the picture.</summary>
    public SKPoint Find(float x, float y) => Placement().MapPoint(x, y);

    /// <summary>What the shape covers in the picture.</summary>
    public SKRect Extent(Icons icons)
    {
        var name = Icon ?? Outline;
        using var drawn = name is null ? SKPath.ParseSvgPathData(Path ?? SvgPaths.Fir(Fir ?? 0)) : null;
        using var placed = new SKPath();
        (drawn ?? icons[name!]).Transform(Placement(), placed);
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
