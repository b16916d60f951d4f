using SkiaSharp;

namespace Art;

/// <summary>A ring with marks like a dial's, behind a hero's head or around a spell.</summary>
public sealed record Halo : Lines
{
    public float X { get; init; } = 128;

    public float Y { get; init; } = 104;

    public float[] Rings { get; init; } = [];

    public int Marks { get; init; }

    /// <summary>The interval between long marks: 3 makes every third mark long.</summary>
    public int Long { get; init; } = 3;

    public float From { get; init; }

    public float To { get; init; }

    public float LongTo { get; init; }

    public float Width { get; init; } = 1;

    /// <summary>The arc of the rings that is drawn, in degrees.</summary>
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
