using SkiaSharp;

namespace Art;

/// <summary>Lightning from one place to another, with branches.</summary>
public sealed record Bolt : Lines
{
    public float[] From { get; init; } = [0, 0];

    public float[] To { get; init; } = [0, 0];

    /// <summary>Whether both ends are positioned relative to a point below the lamp.</summary>
    public bool FromLight { get; init; }

    public float Width { get; init; } = 2;

    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        var aside = FromLight ? picture.Light.X : 0;
        Strike(new(From[0] + aside, From[1]), new(To[0] + aside, To[1]), Width, 0);

        void Strike(SKPoint from, SKPoint to, float width, int depth)
        {
            List<SKPoint> points = [from, to];
            var way = to - from;
            var sway = way.Length * 0.17f;
            for (var round = 0; round < 6; round++)
            {
                List<SKPoint> finer = [points[0]];
                for (var i = 1; i < points.Count; i++)
                {
                    var step = points[i] - points[i - 1];
                    var aside = (picture.SeededRandom.Next() - 0.5f) * 2 * sway / Math.Max(step.Length, 0.01f);
                    finer.Add(
                        new((points[i - 1].X + points[i].X) / 2 - step.Y * aside, (points[i - 1].Y + points[i].Y) / 2 + step.X * aside)
                    );
                    finer.Add(points[i]);
                }
                points = finer;
                sway *= 0.52f;
            }
            for (var i = 1; i < points.Count; i++)
            {
                var along = (float)i / points.Count;
                paint.StrokeWidth = Math.Max(0.22f, width * (1 - along * 0.7f));
                canvas.DrawLine(points[i - 1], points[i], paint);
                if (depth >= 2 || picture.SeededRandom.Next() >= 0.05f)
                    continue;
                var angle = MathF.Atan2(way.Y, way.X) + (picture.SeededRandom.Next() - 0.5f) * 1.8f;
                var length = way.Length * (0.2f + 0.35f * picture.SeededRandom.Next()) * (1 - along * 0.5f);
                Strike(
                    points[i],
                    new(points[i].X + MathF.Cos(angle) * length, points[i].Y + MathF.Sin(angle) * length),
                    width * 0.45f,
                    depth + 1
                );
            }
        }
    }
}
