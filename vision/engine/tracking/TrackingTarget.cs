namespace Tarvel.Vision;

/// <summary>A target as tracking holds it. Only the tracker's jobs call its methods.</summary>
internal sealed class TrackingTarget(TargetId id, Vector2 size, Keypoint[] keypoints, byte[] imageFile)
{
    /// <summary>
    /// Lower than recognition demands, so that a passing glare or finger does not lose the card. Another card stays below it.
    /// </summary>
    private const float MinSimilarity = 0.6f;
    private const float MinVisibleShare = 0.5f;

    private Templates? templates;

    public TargetId Id => id;

    /// <summary>In target pixels.</summary>
    public Vector2 Size => size;

    /// <summary>Decodes the picture on first use. A target without one takes its look from the frame in which it was found.</summary>
    public void Prepare(InputFrame frame, in Homography homography)
    {
        if (templates is not null)
            return;
        var picture = GrayImage.FromJpeg(imageFile) ?? CutOut(frame, homography);
        templates = new Templates(
            Make(TargetTemplate.CoarsePixels),
            Make(TargetTemplate.ThumbnailPixels),
            Make(TargetTemplate.DetailPixels)
        );

        TargetTemplate Make(float pixelCount) => new(picture.ResizeToArea(pixelCount), size, keypoints);
    }

    /// <summary>Finds the target near where it is expected. Null if it is not there.</summary>
    public Homography? Find(InputFrame frame, in Homography expected) =>
        Align(frame, expected) ?? Align(frame, templates!.Coarse.Search(frame, expected));

    private Homography? Align(InputFrame frame, Homography homography)
    {
        var (_, thumbnail, detail) = templates!;
        if (!thumbnail.TryAlign(frame, ref homography))
            return null;
        // A blurred frame has no detail to align with. The thumbnail's result then stands.
        detail.TryAlign(frame, ref homography);
        var (similarity, visibleShare) = thumbnail.Compare(frame, homography);
        return similarity >= MinSimilarity && visibleShare >= MinVisibleShare ? homography : null;
    }

    private GrayImage CutOut(InputFrame frame, in Homography homography)
    {
        var scale = MathF.Sqrt(TargetTemplate.DetailPixels / (size.X * size.Y));
        var width = Math.Max(2, (int)(size.X * scale));
        var height = Math.Max(2, (int)(size.Y * scale));
        return frame.Rectify(homography * Homography.Scaling(size / new Vector2(width, height)), width, height);
    }

    private sealed record Templates(TargetTemplate Coarse, TargetTemplate Thumbnail, TargetTemplate Detail);
}
