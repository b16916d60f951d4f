/*
 * Estimates the transform that carries one list of points onto another, paired by index, and
 * counts the pairs that agree with it. The two entry points differ in the model OpenCV fits, and
 * both hand its matrix and inlier mask to the same check.
 */
using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Fits a homography to pairs of points of which some are wrong (RANSAC). Without a fit, the homography is invalid.</summary>
internal static class HomographyFit
{
    private const int MaxIterations = 300;

    public static (Homography Mapping, int Inliers) Perspective(Point2f[] from, Point2f[] to, double maxErrorPixels)
    {
        using var source = Mat.FromArray(from);
        using var destination = Mat.FromArray(to);
        using var inliers = new Mat();
        using var matrix = Cv2.FindHomography(source, destination, HomographyMethods.Ransac, maxErrorPixels, inliers, MaxIterations);
        return Result(matrix, inliers);
    }

    /// <summary>
    /// An affine map has six unknowns, so three pairs settle it, where a perspective map needs
    /// four.
    /// </summary>
    public static (Homography Mapping, int Inliers) Affine(Point2f[] from, Point2f[] to, double maxErrorPixels)
    {
        using var source = Mat.FromArray(from);
        using var destination = Mat.FromArray(to);
        using var inliers = new Mat();
        using var matrix = Cv2.EstimateAffine2D(
            source,
            destination,
            inliers,
            RobustEstimationAlgorithms.RANSAC,
            maxErrorPixels,
            MaxIterations
        );
        return Result(matrix, inliers);
    }

    /// <summary>
    /// A rejected matrix also yields a count of 0, so a minimum on inliers rejects it too.
    /// </summary>
    private static (Homography, int) Result(Mat? matrix, Mat inliers) =>
        matrix.ToHomography() is var mapping && mapping.IsValid() ? (mapping, inliers.CountNonZero()) : default;
}
