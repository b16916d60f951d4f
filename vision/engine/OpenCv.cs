using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Loads OpenCV's native library on first use, and converts between its values and ours.</summary>
public static class OpenCv
{
    /// <summary>OpenCV puts the centre of the first pixel at (0, 0); we put it here, so that scaling a picture only multiplies.</summary>
    private static readonly Vector2 PixelCentre = new(0.5f);

    private static readonly Lazy<bool> IsLoaded = new(Load);

    /// <summary>False where the library is missing, or a library that it needs.</summary>
    public static bool TryLoad() => IsLoaded.Value;

    internal static Point2f ToCv(this Vector2 point) => new(point.X - PixelCentre.X, point.Y - PixelCentre.Y);

    internal static Vector2 FromCv(this Point2f point) => new Vector2(point.X, point.Y) + PixelCentre;

    internal static Mat ToCv(this Homography homography)
    {
        var h = Homography.Translation(-PixelCentre) * homography * Homography.Translation(PixelCentre);
        return Mat.FromPixelData(3, 3, MatType.CV_64FC1, new[] { h.h00, h.h01, h.h02, h.h10, h.h11, h.h12, h.h20, h.h21, h.h22 });
    }

    /// <summary>Reads a 3x3 homography or a 2x3 affine matrix. An empty matrix gives the invalid homography.</summary>
    internal static Homography ToHomography(this Mat? matrix)
    {
        if (matrix is null || matrix.Empty())
            return default;
        Span<double> m = [0, 0, 0, 0, 0, 0, 0, 0, 1];
        matrix.AsSpan<double>().CopyTo(m);
        var homography = new Homography(m[0], m[1], m[2], m[3], m[4], m[5], m[6], m[7], m[8]);
        return Homography.Translation(PixelCentre) * homography * Homography.Translation(-PixelCentre);
    }

    private static bool Load()
    {
        try
        {
            // Each module has a thread of its own. OpenCV's pool would take every core, and the game would miss frames.
            Cv2.SetNumThreads(1);
            return true;
        }
        catch (Exception exception)
            when (exception is DllNotFoundException or TypeInitializationException or BadImageFormatException or OpenCvSharpException)
        {
            return false;
        }
    }
}
