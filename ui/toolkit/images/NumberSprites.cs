using System.Runtime.InteropServices;
using SkiaSharp;

/// <summary>Numbers as sprites, in the ivory letters with a dark rim that stones and hearts carry. Each is drawn on first use.</summary>
public sealed class NumberSprites
{
    /// <summary>The side of each sprite in layout units, the same as that of a corner stone.</summary>
    private const int Size = 40;

    private const int PixelsPerUnit = 4;

    private readonly SpriteCache sprites = new(Draw);

    /// <summary>Returns the sprite of a short text such as "7", "35" or "X".</summary>
    public Sprite this[string text] => sprites[text];

    /// <inheritdoc cref="SpriteCache.Release"/>
    public void Release() => sprites.Release();

    private static Sprite Draw(string text)
    {
        const int pixels = Size * PixelsPerUnit;
        var face = World.Current.Get<Lettering>().Titles.Regular;
        using var font = new SKFont(face.Typeface, (text.Length > 1 ? 27 : 32) * PixelsPerUnit);
        using var builder = new SKPathBuilder();
        var x = (pixels - text.Sum(letter => face.Find(letter).Advance) * font.Size) / 2;
        foreach (var letter in text)
        {
            var (glyph, advance) = face.Find(letter);
            using var path = font.GetGlyphPath(glyph);
            builder.AddPath(path, x, (pixels + font.Metrics.CapHeight) / 2);
            x += advance * font.Size;
        }

        using var outline = builder.Detach();
        using var bitmap = new SKBitmap(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(1, -1, 0, pixels / 2f); // textures start with the lowest row
        using var rim = Paint(Lettering.Rim.OutlineColor);
        rim.Style = SKPaintStyle.Stroke;
        rim.StrokeWidth = 2 * Lettering.Rim.OutlineWidth * font.Size;
        rim.StrokeJoin = SKStrokeJoin.Round;
        canvas.DrawPath(outline, rim);
        using var fill = Paint(Palette.Number);
        canvas.DrawPath(outline, fill);

        var colors = MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan()).ToArray();
        var texture = new PixelTexture(pixels, pixels, colors)
        {
            Name = text,
            HasMipmaps = true,
            KeepsPixels = false,
        };
        return new Sprite(texture) { Name = text, PixelsPerUnit = PixelsPerUnit };
    }

    private static SKPaint Paint(Color32 color) => new() { IsAntialias = true, Color = new SKColor(color.R, color.G, color.B) };
}
