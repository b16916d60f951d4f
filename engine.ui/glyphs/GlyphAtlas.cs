using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.UI;

/// <summary>
/// Rasterises each glyph once for each size and packs it into a shared texture, so that much text takes one draw call. When the
/// texture is full a new one is started, and a caller that needs its glyphs in one texture must ask for all again.
/// </summary>
[SuppressMessage("Design", "CA1001", Justification = "Lives as long as its world. The bitmap has a finalizer.")]
public sealed class GlyphAtlas
{
    private const int PageWidth = 2048;
    private const int PageHeight = 2048;

    /// <summary>The largest rasterised size in pixels. Larger glyphs, which occur only in animated titles, are stretched.</summary>
    private const float LargestSize = 256;

    private readonly Dictionary<GlyphKey, GlyphImage> images = [];
    private Page page = new();
    private SKBitmap scratch = new();

    /// <summary>Returns a glyph's place in the atlas, and rasterises it on first use.</summary>
    public GlyphImage Find(in GlyphKey key)
    {
        if (images.TryGetValue(key, out var image))
            return image;
        var drawnSize = Math.Min(LargestSize, Rounded(key.PixelSize));
        if (drawnSize != key.PixelSize)
        {
            var drawn = Find(key with { PixelSize = drawnSize });
            var stretch = key.PixelSize / drawnSize;
            return drawn with { Offset = drawn.Offset * stretch, Size = drawn.Size * stretch };
        }
        image = Draw(key);
        images[key] = image;
        return image;
    }

    /// <summary>Rounds a size to one of 32 steps for each doubling, so that animated text reuses its glyphs.</summary>
    private static float Rounded(float size)
    {
        if (!(size >= 1))
            return 1; // also for NaN
        var step = Math.Max(0.25f, MathF.Pow(2, MathF.Floor(MathF.Log2(size)) - 5));
        return MathF.Round(size / step) * step;
    }

    private GlyphImage Draw(in GlyphKey key)
    {
        using var font = new SKFont(key.Face.Typeface, key.PixelSize)
        {
            Subpixel = true,
            Hinting = SKFontHinting.None, // letters keep their shape and their distance at every size
            Edging = SKFontEdging.Antialias,
        };
        var glyph = new[] { key.Glyph };
        font.GetGlyphWidths(glyph, out var bounds);
        if (bounds[0].IsEmpty)
            return default;

        var style = key.Style;
        var pen = key.Quarter / 4f;
        var outline = style.OutlineWidth * key.PixelSize;
        var blur = style.ShadowBlur * key.PixelSize;
        var shadow = new SKPoint(style.ShadowOffset.X * key.PixelSize, -style.ShadowOffset.Y * key.PixelSize);
        var area = bounds[0];
        area.Offset(pen, 0);
        area.Inflate(outline, outline);
        if (style.ShadowColor.A > 0)
        {
            var shaded = area;
            shaded.Offset(shadow);
            shaded.Inflate(blur * 2, blur * 2);
            area.Union(shaded);
        }
        // One transparent pixel on each side keeps neighbouring glyphs from bleeding in when the quad is scaled or rotated.
        var left = (int)MathF.Floor(area.Left) - 1;
        var top = (int)MathF.Floor(area.Top) - 1;
        var width = (int)MathF.Ceiling(area.Right) + 1 - left;
        var height = (int)MathF.Ceiling(area.Bottom) + 1 - top;
        width = Math.Min(width, PageWidth);
        height = Math.Min(height, PageHeight);

        if (scratch.Width < width || scratch.Height < height)
        {
            scratch.Dispose();
            scratch = new SKBitmap(new SKImageInfo(Math.Max(width, 64), Math.Max(height, 64), SKColorType.Rgba8888, SKAlphaType.Premul));
        }
        using var text = TextOf(font, glyph);
        using var canvas = new SKCanvas(scratch);
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(pen - left, -top);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            StrokeJoin = SKStrokeJoin.Round,
            StrokeWidth = outline * 2,
        };
        if (style.ShadowColor.A > 0)
        {
            paint.Color = style.ShadowColor.ToSkia();
            paint.Style = outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            using var soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
            paint.MaskFilter = soft;
            canvas.DrawText(text, shadow.X, shadow.Y, paint);
            paint.MaskFilter = null;
        }
        if (outline > 0)
        {
            paint.Color = style.OutlineColor.ToSkia();
            paint.Style = SKPaintStyle.StrokeAndFill;
            canvas.DrawText(text, 0, 0, paint);
        }
        if (style == default)
        {
            paint.Color = SKColors.White;
            canvas.DrawText(text, 0, 0, paint);
        }
        canvas.Flush();

        if (!page.TryTake(width, height, out var position))
        {
            page = new Page();
            images.Clear();
            page.TryTake(width, height, out position);
        }
        page.Write(position, MemoryMarshal.Cast<byte, Color32>(scratch.GetPixelSpan()), scratch.Width, width, height);
        return new GlyphImage(
            page.Texture,
            new Rect((float)position.X / PageWidth, (float)position.Y / PageHeight, (float)width / PageWidth, (float)height / PageHeight),
            new Vector2(left, -(top + height)),
            new Vector2(width, height)
        );
    }

    private static SKTextBlob TextOf(SKFont font, ushort[] glyphs)
    {
        using var builder = new SKTextBlobBuilder();
        builder.AddRun(glyphs, font);
        return builder.Build() ?? throw new InvalidOperationException("a glyph gives no text");
    }

    /// <summary>One atlas texture, packed in rows from the bottom.</summary>
    private sealed class Page
    {
        private readonly List<(int Y, int Height, int Used)> rows = [];

        public PixelTexture Texture { get; } = new(PageWidth, PageHeight) { Name = "Glyphs", IsAppendOnly = true };

        public bool TryTake(int width, int height, out SKPointI position)
        {
            var best = -1;
            for (var i = 0; i < rows.Count; i++)
            {
                // A low glyph in a high row wastes more than a new row would.
                if (rows[i].Height < height || rows[i].Height > height * 3 / 2 + 2 || rows[i].Used + width > PageWidth)
                    continue;
                if (best < 0 || rows[i].Height < rows[best].Height)
                    best = i;
            }
            if (best < 0)
            {
                var y = rows.Count == 0 ? 0 : rows[^1].Y + rows[^1].Height;
                if (y + height > PageHeight)
                {
                    position = default;
                    return false;
                }
                best = rows.Count;
                rows.Add((y, height, 0));
            }
            var row = rows[best];
            position = new SKPointI(row.Used, row.Y);
            rows[best] = row with { Used = row.Used + width };
            return true;
        }

        /// <summary>Copies a glyph into the page and flips it: Skia's rows start at the top, the engine's at the bottom.</summary>
        public void Write(SKPointI position, ReadOnlySpan<Color32> from, int fromWidth, int width, int height)
        {
            for (var y = 0; y < height; y++)
                from.Slice((height - 1 - y) * fromWidth, width).CopyTo(Texture.Pixels[((position.Y + y) * PageWidth + position.X)..]);
            Texture.MarkChanged(position.Y, height);
        }
    }
}
