using System.Buffers;

namespace Tarvel.Vision;

internal static class Luminance
{
    /// <summary>The brightness of a frame, upright and not mirrored, in an array of the shared pool.</summary>
    public static GrayImage Copy(FrameFormat format, ReadOnlySpan<byte> pixels, int width, int height, bool isUpsideDown, bool isMirrored)
    {
        var bytesPerPixel = format == FrameFormat.YUV ? 1 : 4;
        if (width < 2 || height < 2 || pixels.Length < (long)width * height * bytesPerPixel)
            throw new ArgumentException($"{pixels.Length} bytes do not match a {width}x{height} {format} frame", nameof(pixels));

        var image = new GrayImage(width, height, ArrayPool<byte>.Shared.Rent(width * height));
        for (var y = 0; y < height; y++)
        {
            var source = pixels.Slice(y * width * bytesPerPixel, width * bytesPerPixel);
            var row = image.Pixels.AsSpan((isUpsideDown ? height - 1 - y : y) * width, width);
            if (format == FrameFormat.YUV)
                source.CopyTo(row);
            else
                ConvertRow(format, source, row);
            if (isMirrored)
                row.Reverse();
        }
        return image;
    }

    private static void ConvertRow(FrameFormat format, ReadOnlySpan<byte> source, Span<byte> row)
    {
        var (red, green, blue) = format switch
        {
            FrameFormat.RGBA8 => (0, 1, 2),
            FrameFormat.BGRA8 => (2, 1, 0),
            FrameFormat.ARGB8 => (1, 2, 3),
            _ => throw new ArgumentOutOfRangeException(nameof(format), format, "Unknown frame format"),
        };
        // The weights of BT.601, in 256ths.
        for (var x = 0; x < row.Length; x++)
            row[x] = (byte)((77 * source[4 * x + red] + 150 * source[4 * x + green] + 29 * source[4 * x + blue]) >> 8);
    }
}
