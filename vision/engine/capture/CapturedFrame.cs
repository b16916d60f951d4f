using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>A reusable camera frame in both of the plug-in's layouts.</summary>
internal sealed class CapturedFrame(int width, int height)
{
    private readonly byte[] chromaPlanes = new byte[width * height / 2];

    public RgbaImage Rgba { get; } = new(width, height);

    /// <summary>BT.601 with luminance from 16 to 235.</summary>
    public byte[] Nv21 { get; } = new byte[YUVUtils.getNV21ByteSize(width, height)];

    public long TimestampMilliseconds { get; private set; }

    public bool TryRead(IFrameSource source, double seconds)
    {
        if (!source.TryRead(seconds, Rgba))
            return false;
        TimestampMilliseconds = (long)Math.Round(seconds * 1000);

        // OpenCV only writes YV12, which has V and U as two planes. NV21 interleaves them.
        using (var rgba = Rgba.AsMat())
        using (var yv12 = Mat.FromPixelData(height * 3 / 2, width, MatType.CV_8UC1, Nv21))
            Cv2.CvtColor(rgba, yv12, ColorConversionCodes.RGBA2YUV_YV12);
        var chroma = Nv21.AsSpan(width * height);
        chroma.CopyTo(chromaPlanes);
        var planeLength = chromaPlanes.Length / 2;
        for (var i = 0; i < planeLength; i++)
        {
            chroma[2 * i] = chromaPlanes[i];
            chroma[2 * i + 1] = chromaPlanes[planeLength + i];
        }
        return true;
    }
}
