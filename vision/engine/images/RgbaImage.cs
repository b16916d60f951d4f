using OpenCvSharp;
using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>Four bytes for each pixel, top row first.</summary>
public sealed class RgbaImage(int width, int height)
{
    public int Width => width;

    public int Height => height;

    public byte[] Pixels { get; } = new byte[width * height * 4];

    private SKImageInfo Info => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <exception cref="InvalidDataException">The file is not a picture.</exception>
    public static RgbaImage Load(string path)
    {
        using var bitmap = SKBitmap.Decode(path) ?? throw new InvalidDataException($"{path} is not a picture");
        var image = new RgbaImage(bitmap.Width, bitmap.Height);
        image.Draw(canvas => canvas.DrawBitmap(bitmap, 0, 0, SKSamplingOptions.Default));
        return image;
    }

    public void SavePng(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var image = ToSkia();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(path, png.ToArray());
    }

    /// <summary>A copy that Skia can draw.</summary>
    public SKImage ToSkia() => SKImage.FromPixelCopy(Info, Pixels);

    /// <summary>Draws straight into the pixels.</summary>
    public unsafe void Draw(Action<SKCanvas> draw)
    {
        fixed (byte* first = Pixels)
        {
            using var surface = SKSurface.Create(Info, (nint)first);
            draw(surface.Canvas);
        }
    }

    /// <summary>A view of the same pixels, which are pinned until it is disposed.</summary>
    internal Mat AsMat() => Mat.FromPixelData(height, width, MatType.CV_8UC4, Pixels);

    /// <summary>Fills the image with a BGR picture of any size, cropping what does not fit its proportions.</summary>
    internal void FillFromBgr(Mat bgr)
    {
        var scale = Math.Min((double)bgr.Width / width, (double)bgr.Height / height);
        var cropWidth = Math.Clamp((int)Math.Round(width * scale), 1, bgr.Width);
        var cropHeight = Math.Clamp((int)Math.Round(height * scale), 1, bgr.Height);
        using var crop = bgr[new OpenCvSharp.Rect((bgr.Width - cropWidth) / 2, (bgr.Height - cropHeight) / 2, cropWidth, cropHeight)];
        using var resized = crop.Resize(new Size(width, height), interpolation: InterpolationFlags.Area);
        using var rgba = AsMat();
        Cv2.CvtColor(resized, rgba, ColorConversionCodes.BGR2RGBA);
    }
}
