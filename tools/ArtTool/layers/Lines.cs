using SkiaSharp;

namespace Art;

/// <summary>Thin lines of pure light.</summary>
public abstract record Lines : Layer
{
    public Colour Colour { get; init; } = Colour.White;

    public float Power { get; init; } = 0.5f;

    public float Halo { get; init; } = 4;

    public override void Draw(Picture picture)
    {
        var lines = picture.Stencil(
            (canvas, paint) =>
            {
                paint.IsStroke = true;
                Trace(picture, canvas, paint);
            }
        );
        Plane wide = lines.Blurred(Halo * picture.Unit),
            near = lines.Blurred(Halo * 0.25f * picture.Unit);
        lines.ForEach(at =>
        {
            var core = lines.Read(at) * (0.8f * Power);
            picture.Shine(at, (Colours)Colour * (core + (near.Read(at) * 0.9f + wide.Read(at) * 1.1f) * Power) + core);
        });
    }

    protected abstract void Trace(Picture picture, SKCanvas canvas, SKPaint paint);
}

/// <summary>A ring with marks like a dial's, behind a hero's head or around a spell.</summary>
public sealed record Halo : Lines
{
    public float X { get; init; } = 128;

    public float Y { get; init; } = 104;

    public float[] Rings { get; init; } = [];

    public int Marks { get; init; }

    /// <summary>Every how many marks a long one comes.</summary>
    public int Long { get; init; } = 3;

    public float From { get; init; }

    public float To { get; init; }

    public float LongTo { get; init; }

    public float Width { get; init; } = 1;

    /// <summary>Part of the rings, in degrees.</summary>
    public float[] Arc { get; init; } = [0, 360];

    protected override void Trace(Picture picture, SKCanvas canvas, SKPaint paint)
    {
        for (var i = 0; i < Rings.Length; i++)
        {
            paint.StrokeWidth = i == 0 ? Width : Width / 2;
            var box = new SKRect(X - Rings[i], Y - Rings[i], X + Rings[i], Y + Rings[i]);
            using var arc = new SKPathBuilder();
            arc.AddArc(box, Arc[0], Arc[1] - Arc[0]);
            using var path = arc.Detach();
            canvas.DrawPath(path, paint);
        }
        for (var i = 0; i < Marks; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2 * MathF.PI / Marks);
            var isLong = i % Long == 0;
            paint.StrokeWidth = isLong ? Width : Width / 2;
            var to = isLong ? LongTo : To;
            canvas.DrawLine(X + cos * From, Y + sin * From, X + cos * to, Y + sin * to, paint);
        }
    }
}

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
