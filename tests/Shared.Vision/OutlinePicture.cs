/*
 * Marks a tracked target on a camera frame, laying a boxed caption over the outline so that it
 * stays readable.
 */
using SkiaSharp;

public static class OutlinePicture
{
    /// <summary>Draws an outline into a frame, with a dot at the target's upper left corner and a caption below its centre.</summary>
    public static void Draw(RgbaImage frame, Outline outline, string caption) =>
        frame.Draw(canvas =>
        {
            var corners = Array.ConvertAll(outline.Corners, static corner => new SKPoint(corner.X, corner.Y));
            using var paint = new SKPaint
            {
                IsAntialias = true,
                Color = SKColors.Lime,
                StrokeWidth = 2,
            };
            // The first corner is repeated because polygon mode joins successive points without
            // closing the shape.
            canvas.DrawPoints(SKPointMode.Polygon, [.. corners, corners[0]], paint);
            canvas.DrawCircle(corners[0], 5, paint);

            using var typeface = SKTypeface.FromFile(Path.Combine(Application.FindContent(), "fonts", "FiraSansCondensed-Bold.ttf"));
            using var font = new SKFont(typeface, 20);
            var width = font.MeasureText(caption) + 12;
            // Y grows downwards, so the largest Y is the lowest corner. If that is 200, the
            // baseline is 228 and the box spans 208 to 235.
            var baseline = new SKPoint(outline.Centre.X, corners.Max(static corner => corner.Y) + 28);
            paint.Color = SKColors.Black;
            canvas.DrawRect(baseline.X - width / 2, baseline.Y - 20, width, 27, paint);
            paint.Color = SKColors.Lime;
            canvas.DrawText(caption, baseline, SKTextAlign.Center, font, paint);
        });
}
