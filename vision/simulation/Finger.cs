using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>A finger on a card. Lengths are in millimetres of the card, from its upper left corner.</summary>
/// <param name="Tip">The centre of its round end.</param>
/// <param name="Direction">From the tip to the hand.</param>
public readonly record struct Finger(Vector2 Tip, Vector2 Direction, float Width = 18)
{
    private const float LengthMillimetres = 40;

    private static readonly SKColor DefaultSkin = new(0xD8, 0xA2, 0x84);

    /// <summary>A thumb over the lower right corner.</summary>
    public static Finger OnCorner { get; } = new(PrintedCard.Size - new Vector2(8, 9), new Vector2(0.6f, 0.8f));

    public SKColor Skin { get; init; } = DefaultSkin;

    /// <param name="canvas">Its unit is the millimetre.</param>
    internal void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        Stroke(this, 0, LengthMillimetres, Width + 1.5f, SKColors.Black.WithAlpha(60));
        Stroke(this, 0, LengthMillimetres, Width, Skin);
        Stroke(this, -1, 3, Width * 0.62f, Lighten(Skin));

        void Stroke(Finger finger, float from, float to, float width, SKColor color)
        {
            var (start, end) = (finger.Tip + finger.Direction * from, finger.Tip + finger.Direction * to);
            paint.StrokeWidth = width;
            paint.Color = color;
            canvas.DrawLine(start.X, start.Y, end.X, end.Y, paint);
        }

        static SKColor Lighten(SKColor color) =>
            new((byte)((color.Red + 255) / 2), (byte)((color.Green + 255) / 2), (byte)((color.Blue + 255) / 2));
    }
}
