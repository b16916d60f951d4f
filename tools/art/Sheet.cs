using SkiaSharp;

namespace Art;

/// <summary>Many pictures on one, to be looked at together.</summary>
public static class Sheet
{
    private const int Gap = 6;

    public static SKBitmap Of(IReadOnlyList<(string Name, SKBitmap Picture)> pictures, int columns, int cellWidth, int cellHeight, bool named = false)
    {
        var below = named ? 14 : 0;
        var rows = (pictures.Count + columns - 1) / columns;
        var sheet = new SKBitmap(columns * (cellWidth + Gap) + Gap, rows * (cellHeight + Gap + below) + Gap);
        using var canvas = new SKCanvas(sheet);
        using var text = new SKPaint { Color = new(0xFFCBB890), IsAntialias = true };
        using var font = new SKFont(SKTypeface.Default, 11);
        canvas.Clear(new(0xFF1A1420));
        for (var i = 0; i < pictures.Count; i++)
        {
            var (name, picture) = pictures[i];
            float x = Gap + i % columns * (cellWidth + Gap), y = Gap + i / columns * (cellHeight + Gap + below);
            var scale = Math.Min((float)cellWidth / picture.Width, (float)cellHeight / picture.Height);
            float width = picture.Width * scale, height = picture.Height * scale;
            var place = SKRect.Create(x + (cellWidth - width) / 2, y + (cellHeight - height) / 2, width, height);
            using var image = SKImage.FromBitmap(picture);
            canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            if (named) canvas.DrawText(name, x + cellWidth / 2f, y + cellHeight + 11, SKTextAlign.Center, font, text);
        }
        return sheet;
    }
}
