using SkiaSharp;

namespace Art;

/// <summary>A sprite that is put together from pictures that are already painted: boosters, store products, adverts, avatars.</summary>
public sealed record Collage
{
    public const string File = "content/art/collages.json";

    /// <summary>Pixels for each unit.</summary>
    public float Pixels { get; init; } = 2;

    public float Width { get; init; }

    public float Height { get; init; }

    /// <summary>From back to front.</summary>
    public IReadOnlyList<Item> Items { get; init; } = [];

    /// <param name="folder">The folder that <see cref="Item.Picture"/> names are relative to.</param>
    public SKBitmap Paint(string folder)
    {
        var bitmap = new SKBitmap((int)(Width * Pixels), (int)(Height * Pixels));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(Pixels);
        foreach (var item in Items)
            item.Draw(canvas, folder);
        return bitmap;
    }

    /// <summary>A picture, a line of text, or a gradient that fills <see cref="Clip"/>.</summary>
    public sealed record Item
    {
        /// <summary>A file without its extension, such as "sprites/chest".</summary>
        public string? Picture { get; init; }

        /// <summary>A second picture that is drawn over the first at the same size: a card's edge.</summary>
        public string? Frame { get; init; }

        /// <summary>Colours as "#AARRGGBB", from top to bottom or, with <see cref="Across"/>, from left to right.</summary>
        public string[]? Gradient { get; init; }

        public bool Across { get; init; }

        /// <summary>
        /// Words in the title font and in the colour <see cref="Tint"/>, whose baseline starts at X and Y. Only adverts have any.
        /// </summary>
        public string? Text { get; init; }

        public float TextSize { get; init; }

        /// <summary>The picture's centre.</summary>
        public float X { get; init; }

        public float Y { get; init; }

        /// <summary>The height follows from the picture's proportions.</summary>
        public float Width { get; init; }

        public float Turn { get; init; }

        public float CornerRadius { get; init; }

        /// <summary>Left, top, width and height in the collage. Nothing is drawn outside.</summary>
        public float[]? Clip { get; init; }

        /// <summary>Multiplies the picture, as "#AARRGGBB" or "#RRGGBB".</summary>
        public string? Tint { get; init; }

        /// <summary>The picture is light, which is added to what lies below.</summary>
        public bool Add { get; init; }

        /// <summary>The blur radius of a drop shadow; 0 for none.</summary>
        public float Shadow { get; init; }

        public void Draw(SKCanvas canvas, string folder)
        {
            using var restore = new SKAutoCanvasRestore(canvas);
            var area = Clip is [var left, var top, var width, var height]
                ? SKRect.Create(left, top, width, height)
                : canvas.LocalClipBounds;
            canvas.ClipRect(area);
            if (Gradient is not null)
                DrawGradient(canvas, area, Gradient);
            if (Text is not null)
                DrawText(canvas, Text);
            if (Picture is null)
                return;

            using var shadow = Shadow > 0 ? SKImageFilter.CreateDropShadow(0, Shadow / 2, Shadow, Shadow, SKColors.Black) : null;
            using var tint = Tint is null ? null : SKColorFilter.CreateBlendMode(SKColor.Parse(Tint), SKBlendMode.Modulate);
            using var layer = new SKPaint
            {
                ImageFilter = shadow,
                ColorFilter = tint,
                BlendMode = Add ? SKBlendMode.Plus : SKBlendMode.SrcOver,
            };
            canvas.SaveLayer(layer);
            canvas.Translate(X, Y);
            canvas.RotateDegrees(Turn);
            DrawPicture(canvas, $"{folder}/{Picture}.webp");
            if (Frame is not null)
                DrawPicture(canvas, $"{folder}/{Frame}.webp");
        }

        private void DrawGradient(SKCanvas canvas, SKRect area, string[] colours)
        {
            var end = Across ? new SKPoint(area.Right, area.Top) : new SKPoint(area.Left, area.Bottom);
            using var shader = SKShader.CreateLinearGradient(
                area.Location,
                end,
                [.. colours.Select(SKColor.Parse)],
                SKShaderTileMode.Clamp
            );
            using var paint = new SKPaint { Shader = shader };
            canvas.DrawRect(area, paint);
        }

        private void DrawText(SKCanvas canvas, string text)
        {
            using var face = SKTypeface.FromFile("content/fonts/Grenze-ExtraBold.ttf");
            using var font = new SKFont(face, TextSize) { Subpixel = true };
            using var shadow = SKImageFilter.CreateDropShadow(0, 2, 2, 2, SKColors.Black);
            using var paint = new SKPaint
            {
                IsAntialias = true,
                Color = SKColor.Parse(Tint ?? "#FFFFFF"),
                ImageFilter = shadow,
            };
            canvas.DrawText(text, X, Y, SKTextAlign.Left, font, paint);
        }

        private void DrawPicture(SKCanvas canvas, string file)
        {
            using var image = SKImage.FromEncodedData(file) ?? throw new FileNotFoundException($"{file} has not been painted");
            var height = Width * image.Height / image.Width;
            var place = SKRect.Create(-Width / 2, -height / 2, Width, height);
            using var outline = new SKRoundRect(place, CornerRadius);
            using var paint = new SKPaint { IsAntialias = true };
            canvas.ClipRoundRect(outline, antialias: true);
            canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        }
    }
}
