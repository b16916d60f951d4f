using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>Planks with grain, knots and crumbs, so that a table without cards has corners too.</summary>
internal static class WoodTexture
{
    private const int PlankCount = 4;
    private const int GrainLineCount = 1500;
    private const int SpeckCount = 400;

    public static RgbaImage Paint(int width, int height)
    {
        var random = new Random(Seed: 1);
        var image = new RgbaImage(width, height);
        image.Draw(canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true };
            canvas.Clear(new SKColor(0x86, 0x5C, 0x34));
            canvas.RotateDegrees(-3, width / 2f, height / 2f);
            for (var i = 0; i < GrainLineCount; i++)
            {
                paint.Color = Stain(maxAlpha: 40);
                canvas.DrawOval(Between(0, width), Between(-40, height + 40), Between(30, 320), Between(0.4f, 3.5f), paint);
            }
            for (var i = 0; i < SpeckCount; i++)
            {
                paint.Color = Stain(maxAlpha: 150);
                canvas.DrawOval(Between(0, width), Between(0, height), Between(1, 7), Between(0.6f, 2.5f), paint);
            }
            paint.Color = new SKColor(0x2C, 0x1A, 0x0C, 200);
            for (var i = 0; i < PlankCount; i++)
                canvas.DrawRect(-width, height * (i + 0.4f) / PlankCount, 3 * width, 3, paint);
        });
        return image;

        float Between(float min, float max) => float.Lerp(min, max, random.NextSingle());

        SKColor Stain(int maxAlpha) =>
            (random.Next(3) == 0 ? new SKColor(0xD0, 0xA4, 0x68) : new SKColor(0x3C, 0x22, 0x10)).WithAlpha((byte)random.Next(maxAlpha));
    }
}
