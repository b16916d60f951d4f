using SkiaSharp;

namespace VisionTool;

/// <summary>The face of a tribute card: its square picture above the game's title.</summary>
internal static class TributeFace
{
    private const int Width = 512;
    private const int Height = 716;
    private const int FadePixels = 60;

    /// <summary>The part that differs between tribute cards, as fractions of the face. They all share the wreath.</summary>
    public static Rect Art => new(0.31f, 0.13f, 0.38f, 0.5f);

    public static SKImage Render(PrintableCard card)
    {
        var content = Application.FindContent();
        using var picture = SKImage.FromEncodedData(card.PicturePath);
        using var title = SKImage.FromEncodedData(Path.Combine(content, "pictures", "sprites", "title.webp"));
        using var typeface = SKTypeface.FromFile(Path.Combine(content, "fonts", "Grenze-SemiBold.ttf"));
        using var font = new SKFont(typeface, 40);
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        var canvas = surface.Canvas;
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        var ground = Palette.Panel.ToSkia();

        canvas.Clear(ground);
        canvas.DrawImage(picture, SKRect.Create(Width, Width), sampling);
        using var fade = SKShader.CreateLinearGradient(
            new(0, Width - FadePixels),
            new(0, Width),
            [ground.WithAlpha(0), ground],
            SKShaderTileMode.Clamp
        );
        using var fadePaint = new SKPaint { Shader = fade };
        canvas.DrawPaint(fadePaint);
        canvas.DrawImage(title, SKRect.Create(26, 496, 460, 460f * title.Height / title.Width), sampling);

        var order = card.TargetName[PrintableCard.TributePrefix.Length..];
        using var paint = new SKPaint { IsAntialias = true, Color = Palette.Cream.ToSkia() };
        canvas.DrawText($"{char.ToUpperInvariant(order[0])}{order[1..]} Booster", Width / 2, 666, SKTextAlign.Center, font, paint);

        paint.Color = Palette.Hairline.ToSkia();
        paint.IsStroke = true;
        paint.StrokeWidth = 4;
        canvas.DrawRoundRect(10, 10, Width - 20, Height - 20, 18, 18, paint);
        return surface.Snapshot();
    }
}
