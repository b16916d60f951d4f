using SkiaSharp;

namespace Art;

/// <summary>A spider's web.</summary>
public sealed record Web : Lines
{
    public float X { get; init; }

    public float Y { get; init; }

    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        const int spokes = 13;
        paint.StrokeWidth = 0.5f;
        for (var i = 0; i < spokes; i++)
            canvas.DrawLine(new(X, Y), At(i, 230), paint);
        paint.StrokeWidth = 0.38f;
        for (var round = 1; round < 13; round++)
        {
            var radius = round * round * 0.9f + round * 7;
            using var ring = new SKPathBuilder();
            ring.MoveTo(At(0, radius));
            for (var i = 0; i < spokes; i++)
                ring.QuadTo(At(i + 0.5f, radius * 0.86f), At(i + 1, radius));
            using var path = ring.Detach();
            canvas.DrawPath(path, paint);
        }

        SKPoint At(float spoke, float radius)
        {
            var (sin, cos) = MathF.SinCos(spoke / spokes * 2 * MathF.PI + 0.2f);
            return new(X + cos * radius, Y + sin * radius);
        }
    }
}
