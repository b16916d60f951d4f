using System.Buffers;
using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>
/// The luminance of one camera frame. Threads share it; its pixels go back to the pool at the last <see cref="Release"/>.
/// </summary>
internal sealed class InputFrame(GrayImage luminance)
{
    private const int MaxLevel = 4;

    private readonly Lock gate = new();
    private readonly List<GrayImage> pyramid = [luminance];
    private int references = 1;

    public required FrameId Id { get; init; }

    public required long TimestampMilliseconds { get; init; }

    public required CameraIntrinsics Intrinsics { get; init; }

    public GrayImage Image => luminance;

    public void Retain() => Interlocked.Increment(ref references);

    public void Release()
    {
        if (Interlocked.Decrement(ref references) > 0)
            return;
        foreach (var level in pyramid)
            ArrayPool<byte>.Shared.Return(level.Pixels);
    }

    /// <summary>Cuts a quadrilateral out of the frame and makes it a rectangle.</summary>
    /// <param name="toFrame">From the pixels of the result to those of the frame.</param>
    public GrayImage Rectify(in Homography toFrame, int width, int height)
    {
        // Warping only interpolates, so it reads from a level that is less than twice as fine as the result.
        var framePixelsPerPixel = MathF.Sqrt(MathF.Abs(new Outline(toFrame, new Vector2(width, height)).Area) / (width * height));
        var level = GetLevel(Math.Clamp((int)MathF.Log2(framePixelsPerPixel * 1.2f), 0, MaxLevel));

        var result = new GrayImage(width, height);
        using var source = level.AsMat();
        using var destination = result.AsMat();
        using var matrix = (Homography.Scaling(level.Size / luminance.Size) * toFrame).ToCv();
        var flags = InterpolationFlags.Linear | InterpolationFlags.WarpInverseMap;
        Cv2.WarpPerspective(source, destination, matrix, destination.Size(), flags, BorderTypes.Replicate);
        return result;
    }

    /// <summary>Returns a level of the image pyramid, and builds it on first use. Each level halves the size.</summary>
    public GrayImage GetLevel(int level)
    {
        lock (gate)
        {
            while (pyramid.Count <= level)
            {
                var width = Math.Max(2, pyramid[^1].Width / 2);
                var height = Math.Max(2, pyramid[^1].Height / 2);
                var half = new GrayImage(width, height, ArrayPool<byte>.Shared.Rent(width * height));
                pyramid[^1].ResizeInto(half);
                pyramid.Add(half);
            }
            return pyramid[level];
        }
    }
}
