using SkiaSharp;

namespace Tarvel.Vision;

/// <summary>A printed card in a rendered scene.</summary>
/// <param name="picture">The whole card, border and dots included.</param>
/// <param name="poseAt">Its pose at a time in seconds; null while it is away.</param>
public sealed class TableCard(RgbaImage picture, Func<double, PlanePose?> poseAt)
{
    private static readonly Vector2 TargetSize = PrintedCard.Size * PrintedCard.PixelsPerMillimetre;

    /// <summary>Null for a flat card.</summary>
    public Bow? Bow { get; init; }

    /// <summary>The fingers that lie on it at a time.</summary>
    public Func<double, IReadOnlyList<Finger>> FingersAt { get; init; } = static _ => [];

    internal SKImage Image { get; } = picture.ToSkia();

    public PlanePose? PoseAt(double seconds) => poseAt(seconds);

    /// <summary>The true mapping from its target's pixels to the frame's; null while it is away. A bow is left out.</summary>
    public Homography? HomographyAt(double seconds, CameraIntrinsics camera) =>
        poseAt(seconds)?.Project(TargetSize, PrintedCard.Size / 1000, camera);

    /// <summary>Its true corners in the frame; null while it is away.</summary>
    public Outline? OutlineAt(double seconds, CameraIntrinsics camera) =>
        HomographyAt(seconds, camera) is { } homography ? new Outline(homography, TargetSize) : null;
}
