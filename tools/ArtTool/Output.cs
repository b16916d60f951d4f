using System.Runtime.InteropServices;
using SkiaSharp;

namespace Art;

public static class Output
{
    /// <summary>
    /// The finished picture at its final size. Pictures are painted larger than they are kept, and each pixel that is
    /// kept is the mean of those that it covers.
    /// </summary>
    public static SKBitmap Image(this Picture picture, float unit, Plane? coverage = null)
    {
        Plane red = picture.Red,
            green = picture.Green,
            blue = picture.Blue;
        if (picture.Transparent)
        {
            coverage = picture.Open.Like();
            coverage.ForEach(at => coverage.Write(at, Clamp(1f - picture.Open.Read(at))));
        }
        int width = (int)MathF.Round(picture.Width * unit);
        int height = (int)MathF.Round(picture.Height * unit);
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var pixels = MemoryMarshal.AsBytes(bitmap.GetPixelSpan()).ToArray();
        var columns = Shares(red.Width, width);
        var rows = Shares(red.Height, height);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                float r = 0;
                float g = 0;
                float b = 0;
                float a = 0;
                float all = 0;
                for (var j = 0; j < rows[y].Weights.Length; j++)
                for (var i = 0; i < columns[x].Weights.Length; i++)
                {
                    var weight = rows[y].Weights[j] * columns[x].Weights[i];
                    var at = red.At(columns[x].From + i, rows[y].From + j);
                    all += weight;
                    // Weight the colour by coverage, or transparent edges get dark fringes.
                    if (coverage is not null)
                        weight *= coverage[at];
                    r += red[at] * weight;
                    g += green[at] * weight;
                    b += blue[at] * weight;
                    a += weight;
                }
                var to = (y * width + x) * 4;
                var share = a > 1e-6f ? 255 / a : 0;
                pixels[to] = (byte)(Math.Clamp(r * share, 0, 255) + 0.5f);
                pixels[to + 1] = (byte)(Math.Clamp(g * share, 0, 255) + 0.5f);
                pixels[to + 2] = (byte)(Math.Clamp(b * share, 0, 255) + 0.5f);
                pixels[to + 3] = coverage is null ? (byte)255 : (byte)(a / all * 255 + 0.5f);
            }
        }
        Marshal.Copy(pixels, 0, bitmap.GetPixels(), pixels.Length);
        return bitmap;
    }

    public static void Save(this SKBitmap bitmap, string file, int quality = 88)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var pixels = bitmap.PeekPixels();
        using var data = file.EndsWith(".png")
            ? pixels.Encode(SKPngEncoderOptions.Default)
            : pixels.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, quality));
        using var stream = File.Create(file);
        data!.SaveTo(stream);
    }

    private static (int From, float[] Weights)[] Shares(int from, int to)
    {
        var scale = (float)from / to;
        var shares = new (int, float[])[to];
        for (var i = 0; i < to; i++)
        {
            float start = i * scale;
            float end = Math.Min(from, start + scale);
            int first = (int)start;
            int last = Math.Min(from - 1, (int)MathF.Ceiling(end - 1e-4f) - 1);
            var weights = new float[last - first + 1];
            for (var j = 0; j < weights.Length; j++)
                weights[j] = Math.Min(end, first + j + 1) - Math.Max(start, first + j);
            shares[i] = (first, weights);
        }
        return shares;
    }
}
