using SkiaSharp;

namespace Art;

/// <summary>Builds contact sheets, for reviewing many images at once.</summary>
public static class Sheet
{
    private const int Gap = 6;

    public static void OfFiles(string target, int width, string[] files)
    {
        var pictures = files
            .Select(file =>
                (
                    Path.GetFileNameWithoutExtension(file),
                    SKBitmap.Decode(file) ?? throw new InvalidDataException($"{file} is not a picture")
                )
            )
            .ToList();
        var tallest = pictures.Max(picture => (float)picture.Item2.Height / picture.Item2.Width);
        using var sheet = Of(pictures, Math.Min(pictures.Count, Math.Max(1, 3000 / width)), width, (int)(width * tallest), named: true);
        sheet.Save(target);
    }

    public static SKBitmap Of(
        IReadOnlyList<(string Name, SKBitmap Picture)> pictures,
        int columns,
        int cellWidth,
        int cellHeight,
        bool named = false
    )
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
            float x = Gap + i % columns * (cellWidth + Gap);
            float y = Gap + i / columns * (cellHeight + Gap + below);
            var scale = Math.Min((float)cellWidth / picture.Width, (float)cellHeight / picture.Height);
            float width = picture.Width * scale;
            float height = picture.Height * scale;
            var place = SKRect.Create(x + (cellWidth - width) / 2, y + (cellHeight - height) / 2, width, height);
            using var image = SKImage.FromBitmap(picture);
            canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            if (named)
                canvas.DrawText(name, x + cellWidth / 2f, y + cellHeight + 11, SKTextAlign.Center, font, text);
        }
        return sheet;
    }

    /// <summary>Shows each hero cut-out in front of the right half of a scene, as in the main menu.</summary>
    public static SKBitmap OfHeroes(string[] files, string sceneFile)
    {
        const int size = (int)Drawing.Width;
        var heroes = files
            .Order()
            .Select(file =>
            {
                var collage = new Collage
                {
                    Width = size,
                    Height = size,
                    Items =
                    [
                        new()
                        {
                            Picture = Path.ChangeExtension(sceneFile, null),
                            X = 52,
                            Y = size / 2,
                            Width = size * 16 / 9f,
                        },
                        new()
                        {
                            Picture = Path.ChangeExtension(file, null),
                            X = size / 2,
                            Y = size - Scene.CardHeight / 2,
                            Width = size,
                        },
                    ],
                };
                return (Path.GetFileNameWithoutExtension(file), collage.Paint("."));
            });
        return Of([.. heroes], 6, size, size, named: true);
    }

    /// <summary>Lays out images at their own sizes in wrapping rows. Sliced sprites are shown stretched.</summary>
    public static SKBitmap Flow(IEnumerable<(string Name, SKBitmap Picture, float Scale, float[]? Border)> pictures, int width)
    {
        var placed = new List<(string Name, SKBitmap Picture, float Scale, float[]? Border, SKRect Place)>();
        float x = Gap;
        float y = Gap;
        float tallest = 0;
        foreach (var (name, picture, scale, border) in pictures)
        {
            var w = picture.Width * scale;
            var h = picture.Height * scale;
            if (border is not null)
            {
                w = Math.Max(w * (border[0] > 0 ? 1.8f : 1), 40);
                h *= border[1] > 0 ? 1.3f : 1;
            }
            if (x + Math.Max(w, 60) > width)
            {
                x = Gap;
                y += tallest + 22;
                tallest = 0;
            }
            placed.Add((name, picture, scale, border, SKRect.Create(x, y, w, h)));
            x += Math.Max(w, 60) + 2 * Gap;
            tallest = Math.Max(tallest, h);
        }
        var sheet = new SKBitmap(width, (int)(y + tallest + 22));
        using var canvas = new SKCanvas(sheet);
        using var text = new SKPaint { Color = new(0xFFA89878), IsAntialias = true };
        using var font = new SKFont(SKTypeface.Default, 9);
        canvas.Clear(new(0xFF382C48));
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        foreach (var (name, picture, scale, border, place) in placed)
        {
            using var image = SKImage.FromBitmap(picture);
            if (border is null)
                canvas.DrawImage(image, place, sampling);
            else
                DrawSliced(canvas, image, place, border, scale, sampling);
            canvas.DrawText(name, place.Left, place.Bottom + 11, SKTextAlign.Left, font, text);
        }
        return sheet;
    }

    /// <param name="border">In pixels of the picture.</param>
    private static void DrawSliced(SKCanvas canvas, SKImage image, SKRect place, float[] border, float scale, SKSamplingOptions sampling)
    {
        float[] fromX = [0, border[0], image.Width - border[2], image.Width],
            fromY = [0, border[1], image.Height - border[3], image.Height];
        float[] toX = [place.Left, place.Left + border[0] * scale, place.Right - border[2] * scale, place.Right],
            toY = [place.Top, place.Top + border[1] * scale, place.Bottom - border[3] * scale, place.Bottom];
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            SKRect from = new(fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]),
                to = new(toX[column], toY[row], toX[column + 1], toY[row + 1]);
            if (from.Width > 0 && from.Height > 0)
                canvas.DrawImage(image, from, to, sampling);
        }
    }
}
