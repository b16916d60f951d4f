using SkiaSharp;

namespace Art;

/// <summary>Bare trees and reeds as silhouettes. Each tree grows by forking, so no two are alike.</summary>
public sealed record Trees : Layer
{
    private const float ThinnestTwig = 0.16f;

    /// <summary>For each tree: x and y of its root, then the length and width of its trunk.</summary>
    public float[][] Trunks { get; init; } = [];

    public Colour Colour { get; init; }

    /// <summary>Strands of moss hang from the thin branches.</summary>
    public bool Moss { get; init; }

    /// <summary>How many reeds stand on the lower edge, most of them at the sides.</summary>
    public int Reeds { get; init; }

    public int Seed { get; init; } = 12;

    public override void Draw(Picture picture)
    {
        var random = new SeededRandom(Seed);
        var cover = picture.Stencil(
            (canvas, paint) =>
            {
                foreach (var trunk in Trunks)
                    Grow(canvas, paint, random, new(trunk[0], trunk[1]), -90, trunk[2], trunk[3]);
                for (var i = 0; i < Reeds; i++)
                {
                    var inset = random.Next() * random.Next() * 0.4f;
                    var x = picture.Width * (i % 2 == 0 ? inset : 1 - inset);
                    var height = picture.Height * (0.04f + random.Next() * 0.14f) * (1 - inset * 2);
                    var bend = (random.Next() - 0.5f) * height * 0.6f;
                    var reed = FormattableString.Invariant($"M-1 2Q0 {-height * 0.6f} {bend} {-height}Q1.6 {-height * 0.6f} 1.4 2Z");
                    Shape.OfPath(reed, x, picture.Height).Fill(canvas, paint, picture.Icons);
                }
            }
        );
        cover.ForEach(at => picture.Block(at, Colour, cover.Read(at)));
    }

    private void Grow(SKCanvas canvas, SKPaint paint, SeededRandom random, SKPoint from, float angle, float length, float width)
    {
        if (width < ThinnestTwig)
            return;
        for (var step = 0; step < 4; step++)
        {
            angle += (random.Next() - 0.5f) * 30;
            var to = SvgPaths.OnCircle(from.X, from.Y, length / 4, angle);
            paint.StrokeWidth = width * (1 - step * 0.07f);
            canvas.DrawLine(from, to, paint);
            from = to;
            if (!Moss || width >= 2.6f || random.Next() >= 0.1f)
                continue;
            paint.StrokeWidth = 0.35f;
            canvas.DrawLine(from, from + new SKPoint(0, 6 + random.Next() * 26), paint);
        }
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            Grow(
                canvas,
                paint,
                random,
                from,
                angle + side * (11 + random.Next() * 29),
                length * (0.66f + random.Next() * 0.16f),
                width * 0.6f
            );
    }
}
