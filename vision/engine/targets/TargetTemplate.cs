using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>
/// A target's picture at one resolution. It corrects a homography that is nearly right, and tells how well the frame
/// matches under it. Recognition and tracking share this.
/// </summary>
internal sealed class TargetTemplate
{
    public const float CoarsePixels = 47 * 66;
    public const float ThumbnailPixels = 94 * 131;
    public const float DetailPixels = 189 * 264;

    private const int PatchGridCells = 8;
    private const int MinPatches = 8;
    private const int BlockPixels = 12;
    private const int SearchPixels = 20;
    private const float MinOutlineAreaPixels = 40 * 40;

    private static readonly Size PatchSize = new(15, 15);

    private readonly GrayImage image;
    private readonly Vector2 targetSize;
    private readonly Vector2[] patches;
    private readonly (int X, int Y, int Weight)[] blocks;

    /// <param name="keypoints">In target pixels. They choose the patches that are followed, and weight the comparison.</param>
    public TargetTemplate(GrayImage picture, Vector2 targetSize, Keypoint[] keypoints)
    {
        image = LocalContrast.Normalise(picture);
        this.targetSize = targetSize;

        var points = Array.ConvertAll(keypoints, keypoint => keypoint.Position * image.Size / targetSize);
        var cellSize = image.Size / PatchGridCells;
        patches = [.. points.DistinctBy(point => ((int)(point.X / cellSize.X), (int)(point.Y / cellSize.Y)))];
        blocks =
        [
            .. points
                .CountBy(static point => (X: (int)point.X / BlockPixels * BlockPixels, Y: (int)point.Y / BlockPixels * BlockPixels))
                .Where(block => block.Key.X + BlockPixels <= image.Width && block.Key.Y + BlockPixels <= image.Height)
                .Select(static block => (block.Key.X, block.Key.Y, block.Value)),
        ];
    }

    private Homography ToTarget => Homography.Scaling(targetSize / image.Size);

    private Homography FromTarget => Homography.Scaling(image.Size / targetSize);

    /// <summary>Returns whether a homography is a possible view of a flat target, and large enough to track.</summary>
    public static bool IsPlausible(in Homography homography, Vector2 targetSize) =>
        new Outline(homography, targetSize) is { IsConvex: true, Area: > MinOutlineAreaPixels };

    /// <summary>Corrects an error of a few template pixels. False, with the homography unchanged, if too few patches agree.</summary>
    public bool TryAlign(InputFrame frame, ref Homography homography, double maxPatchErrorPixels = 1)
    {
        var toFrame = homography * ToTarget;
        var expected = patches.Where(patch => frame.Image.Contains(toFrame.PerspectiveTransform(patch))).Select(OpenCv.ToCv).ToArray();
        if (expected.Length < MinPatches)
            return false;

        using var stored = image.AsMat();
        using var seen = LocalContrast.Normalise(frame.Rectify(toFrame, image.Width, image.Height)).AsMat();
        var found = new Point2f[expected.Length];
        Cv2.CalcOpticalFlowPyrLK(stored, seen, expected, ref found, out var isFound, out _, PatchSize, maxLevel: 1);

        var from = expected.Where((_, i) => isFound[i] != 0).ToArray();
        var to = found.Where((_, i) => isFound[i] != 0).ToArray();
        if (from.Length < MinPatches)
            return false;
        var (correction, inliers) = HomographyFit.Perspective(from, to, maxPatchErrorPixels);
        var corrected = toFrame * correction * FromTarget;
        if (inliers < MinPatches || !IsPlausible(corrected, targetSize))
            return false;
        homography = corrected;
        return true;
    }

    /// <summary>Shifts the homography to where the template fits best nearby. This finds a target again after a jerk.</summary>
    public Homography Search(InputFrame frame, in Homography homography)
    {
        var margin = new Vector2(SearchPixels);
        var toFrame = homography * ToTarget * Homography.Translation(-margin);
        var surroundings = frame.Rectify(toFrame, image.Width + 2 * SearchPixels, image.Height + 2 * SearchPixels);

        using var stored = image.AsMat();
        using var seen = LocalContrast.Normalise(surroundings).AsMat();
        using var scores = seen.MatchTemplate(stored, TemplateMatchModes.CCoeffNormed);
        scores.MinMaxLoc(out Point _, out var best);
        return toFrame * Homography.Translation(new Vector2(best.X, best.Y)) * FromTarget;
    }

    /// <summary>
    /// Correlates small blocks, and takes the lower of two means. Weighted by key points, the mean tells this card from others
    /// with the same frame. Unweighted, it tells the card from its art alone, which a tribute card shows too.
    /// </summary>
    /// <returns>The similarity of the blocks in view, up to 1, and their share of all key points.</returns>
    public (float Similarity, float VisibleShare) Compare(InputFrame frame, in Homography homography)
    {
        var toFrame = homography * ToTarget;
        var seen = LocalContrast.Normalise(frame.Rectify(toFrame, image.Width, image.Height));
        var sum = 0f;
        var weightedSum = 0f;
        var visibleCount = 0;
        var visibleWeight = 0f;
        var totalWeight = 0f;
        foreach (var (x, y, weight) in blocks)
        {
            totalWeight += weight;
            var centre = new Vector2(x, y) + new Vector2(BlockPixels / 2f);
            if (!frame.Image.Contains(toFrame.PerspectiveTransform(centre)))
                continue;
            var correlation = Correlate(seen, x, y);
            sum += correlation;
            weightedSum += weight * correlation;
            visibleCount++;
            visibleWeight += weight;
        }
        return visibleCount == 0 ? default : (Math.Min(sum / visibleCount, weightedSum / visibleWeight), visibleWeight / totalWeight);
    }

    private float Correlate(GrayImage seen, int left, int top)
    {
        var product = 0f;
        var storedSquares = 0f;
        var seenSquares = 0f;
        for (var y = top; y < top + BlockPixels; y++)
        {
            var storedRow = image.Pixels.AsSpan(y * image.Width + left, BlockPixels);
            var seenRow = seen.Pixels.AsSpan(y * image.Width + left, BlockPixels);
            for (var x = 0; x < BlockPixels; x++)
            {
                var a = storedRow[x] - LocalContrast.Mean;
                var b = seenRow[x] - LocalContrast.Mean;
                product += a * b;
                storedSquares += a * a;
                seenSquares += b * b;
            }
        }
        return product / MathF.Sqrt(storedSquares * seenSquares + 1);
    }
}
