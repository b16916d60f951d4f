using OpenCvSharp;
using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>One byte for each pixel, top row first.</summary>
/// <param name="pixels">May be longer than the image, as pooled arrays are.</param>
internal sealed class GrayImage(int width, int height, byte[] pixels)
{
    private const int MaxJpegSidePixels = 2048;

    public GrayImage(int width, int height)
        : this(width, height, new byte[width * height]) { }

    public int Width => width;

    public int Height => height;

    public Vector2 Size => new(width, height);

    public byte[] Pixels => pixels;

    /// <summary>Null unless the bytes are a JPEG file of at most <see cref="MaxJpegSidePixels"/> on each side.</summary>
    public static GrayImage? FromJpeg(byte[] file)
    {
        if (file is not [0xFF, 0xD8, ..])
            return null;

        // OpenCV allocates whatever size the header declares, so a file of a few bytes could demand a gigabyte.
        if (SKBitmap.DecodeBounds(file) is not { Width: > 0 and <= MaxJpegSidePixels, Height: > 0 and <= MaxJpegSidePixels })
            return null;
        try
        {
            using var decoded = Cv2.ImDecode(file, ImreadModes.Grayscale);
            return decoded.Empty() ? null : new GrayImage(decoded.Width, decoded.Height, decoded.AsSpan<byte>().ToArray());
        }
        catch (OpenCVException)
        {
            return null;
        }
    }

    public byte[] ToJpeg(int quality)
    {
        using var mat = AsMat();
        return mat.ImEncode(".jpg", [(int)ImwriteFlags.JpegQuality, quality, (int)ImwriteFlags.JpegOptimize, 1]);
    }

    /// <summary>A view of the same pixels, which are pinned until it is disposed.</summary>
    public Mat AsMat() => Mat.FromPixelData(height, width, MatType.CV_8UC1, pixels);

    /// <summary>Whether a point lies at least a margin inside the image. False for a point that is not a number.</summary>
    public bool Contains(Vector2 point, float margin = 0) =>
        point.X >= margin && point.Y >= margin && point.X <= width - margin && point.Y <= height - margin;

    /// <summary>The bilinear brightness at a point. Outside the image it is that of the nearest edge.</summary>
    public float Sample(Vector2 point)
    {
        var x = Math.Clamp(point.X - 0.5f, 0, width - 1);
        var y = Math.Clamp(point.Y - 0.5f, 0, height - 1);
        var left = Math.Min((int)x, width - 2);
        var top = Math.Min((int)y, height - 2);
        var i = top * width + left;
        var upper = float.Lerp(pixels[i], pixels[i + 1], x - left);
        var lower = float.Lerp(pixels[i + width], pixels[i + width + 1], x - left);
        return float.Lerp(upper, lower, y - top);
    }

    /// <summary>Replaces each pixel with the mean of a square around it.</summary>
    public void Blur(int sidePixels)
    {
        using var mat = AsMat();
        Cv2.Blur(mat, mat, new OpenCvSharp.Size(sidePixels, sidePixels));
    }

    /// <summary>A copy of the same proportions with about so many pixels.</summary>
    public GrayImage ResizeToArea(float pixelCount)
    {
        var size = Size * MathF.Sqrt(pixelCount / (width * height));
        var resized = new GrayImage(Math.Max(2, (int)MathF.Round(size.X)), Math.Max(2, (int)MathF.Round(size.Y)));
        ResizeInto(resized);
        return resized;
    }

    public void ResizeInto(GrayImage other)
    {
        using var source = AsMat();
        using var destination = other.AsMat();
        Cv2.Resize(source, destination, destination.Size(), interpolation: InterpolationFlags.Area);
    }
}
