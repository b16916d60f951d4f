namespace Tarvel.Vision;

/// <summary>A target as recognition holds it.</summary>
internal sealed class RecognitionTarget(TargetId id, Vector2 size, Keypoint[] keypoints, Descriptor[] descriptors, byte[] thumbnailFile)
{
    private readonly Lazy<TargetTemplate?> thumbnail = new(() =>
        GrayImage.FromJpeg(thumbnailFile) is { } picture
            ? new TargetTemplate(picture.ResizeToArea(TargetTemplate.ThumbnailPixels), size, keypoints)
            : null
    );

    public TargetId Id => id;

    /// <summary>In target pixels.</summary>
    public Vector2 Size => size;

    public Keypoint[] Keypoints => keypoints;

    public Descriptor[] Descriptors => descriptors;

    /// <summary>Decoded on first use. Null if it is damaged; the target is then never found.</summary>
    public TargetTemplate? Thumbnail => thumbnail.Value;
}
