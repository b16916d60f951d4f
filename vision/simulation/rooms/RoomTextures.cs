/*
 * Paints room surfaces as Skia images: a tiled floor, walls hung with prints, single prints and
 * plain colours. The public methods choose a ground colour and a drawing step and pass both to
 * Paint, which sets up the canvas and the brush; the patterns come from Scatter, which strews
 * small shapes over an area. Chance comes from one shared generator, so equal pictures need not
 * only the same seed but also the same calls in the same order with the same sizes.
 */
using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>Paints the surfaces of a room. The same seed gives the same pictures.</summary>
internal sealed class RoomTextures(int seed)
{
    private readonly Random random = new(seed);

    /// <summary>Stone tiles with chips in them.</summary>
    public SKImage PaintFloor(int width, int height, int tilePixels) =>
        Paint(
            width,
            height,
            Tone(saturation: 12, lightness: 58),
            (canvas, paint) =>
            {
                Scatter(canvas, paint, SKRect.Create(width, height), sizePixels: 13, coverage: 0.45f, saturation: 18);
                // Set after Scatter, which leaves the brush in the colour of its last piece.
                paint.Color = SKColors.Black.WithAlpha(90);
                for (var at = 0; at < Math.Max(width, height); at += tilePixels)
                {
                    canvas.DrawRect(at, 0, 2, height, paint);
                    canvas.DrawRect(0, at, width, 2, paint);
                }
            }
        );

    /// <summary>Bare plaster between posters.</summary>
    public SKImage PaintWall(int width, int height) =>
        Paint(
            width,
            height,
            Tone(saturation: 25, lightness: 78),
            (canvas, paint) =>
            {
                // The steps exceed the largest print, 150 against 140 across and 160 against 150
                // down, so prints do not overlap. The bottom edge may cut off up to 20 pixels.
                for (var left = Between(10, 60); left < width; left += Between(150, 190))
                for (var top = Between(10, 80); top < height - 130; top += Between(160, 200))
                    PaintPrint(canvas, paint, SKRect.Create(left, top, Between(90, 140), Between(100, 150)), sizePixels: 18);
            }
        );

    /// <summary>A cover or a leaflet.</summary>
    public SKImage PaintPrint(int width, int height) =>
        Paint(width, height, SKColors.White, (canvas, paint) => PaintPrint(canvas, paint, SKRect.Create(4, 4, width - 8, height - 8), 14));

    public static SKImage PaintPlain(SKColor colour) => Paint(2, 2, colour, static (_, _) => { });

    private static SKImage Paint(int width, int height, SKColor ground, Action<SKCanvas, SKPaint> draw)
    {
        var image = new RgbaImage(width, height);
        using var paint = new SKPaint { IsAntialias = true };
        image.Draw(canvas =>
        {
            canvas.Clear(ground);
            draw(canvas, paint);
        });
        return image.ToSkia();
    }

    private void PaintPrint(SKCanvas canvas, SKPaint paint, SKRect area, float sizePixels)
    {
        canvas.Save();
        canvas.ClipRect(area);
        // The clip confines Clear to this print; without it the whole wall would be wiped.
        canvas.Clear(Tone(saturation: 45, Between(25, 75)));
        Scatter(canvas, paint, area, 3 * sizePixels, coverage: 0.8f, saturation: 50);
        Scatter(canvas, paint, area, sizePixels, coverage: 0.7f, saturation: 50);
        canvas.Restore();
    }

    private void Scatter(SKCanvas canvas, SKPaint paint, SKRect area, float sizePixels, float coverage, float saturation)
    {
        // A piece averages 0.65 of sizePixels a side, so less than half its square, which the
        // factor 2 roughly makes up for. An area of 100 by 100 with size 18 and coverage 0.7 gets
        // 43 pieces.
        var count = (int)(coverage * area.Width * area.Height / (sizePixels * sizePixels) * 2);
        for (var i = 0; i < count; i++)
        {
            paint.Color = Tone(saturation, Between(12, 90));
            canvas.Save();
            // The shape starts at the origin, so it turns about its corner and may reach beyond
            // the area.
            canvas.Translate(Between(area.Left, area.Right), Between(area.Top, area.Bottom));
            canvas.RotateDegrees(Between(0, 180));
            var shape = SKRect.Create(Between(0.3f, 1) * sizePixels, Between(0.3f, 1) * sizePixels);
            if (i % 3 == 0)
                canvas.DrawOval(shape, paint);
            else
                canvas.DrawRect(shape, paint);
            canvas.Restore();
        }
    }

    private SKColor Tone(float saturation, float lightness) => SKColor.FromHsl(Between(0, 360), saturation, lightness);

    private float Between(float min, float max) => float.Lerp(min, max, random.NextSingle());
}
