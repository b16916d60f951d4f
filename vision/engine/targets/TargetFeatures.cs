namespace Tarvel.Vision;

/// <summary>What the engine needs to know of a picture, as <see cref="TargetFormat"/> describes it.</summary>
public sealed record TargetFeatures(byte[] Keypoints, byte[] Descriptors, byte[] LowResImage)
{
    /// <summary>The size at which features are taken: that of a card 25 cm from a 720p camera. Smaller scales follow from it.</summary>
    private const float FeatureImagePixels = 276 * 386;
    private const int ScaleCount = 5;
    private const int JpegQuality = 70;

    /// <summary>A part of a picture, as fractions of its size from the upper left, and how many features to take from it.</summary>
    public readonly record struct Region(Rect Area, int FeatureCount);

    /// <param name="regions">
    /// Where the features lie. A point belongs to the first region that contains it. The engine compares a found target
    /// with its picture where the features are, so most of them belong where this target differs from all others.
    /// </param>
    public static TargetFeatures Extract(RgbaImage picture, params Region[] regions)
    {
        if (!OpenCv.TryLoad())
            throw new VexilVNotAvailableOnThisPlatformException();
        var gray = Luminance.Copy(FrameFormat.RGBA8, picture.Pixels, picture.Width, picture.Height, isUpsideDown: false, isMirrored: false);
        var image = gray.ResizeToArea(FeatureImagePixels);

        var features = new List<Feature>();
        foreach (var (index, region) in regions.Index())
            features.AddRange(FeatureExtractor.Extract(image, ScaleCount, region.FeatureCount, point => RegionOf(point) == index));

        var thumbnail = gray.ResizeToArea(TargetTemplate.ThumbnailPixels).ToJpeg(JpegQuality);
        return new TargetFeatures(
            TargetFormat.WriteKeypoints(features.Select(static feature => feature.Keypoint), image.Size),
            TargetFormat.WriteDescriptors([.. features.Select(static feature => feature.Descriptor)], thumbnail),
            gray.ResizeToArea(TargetTemplate.DetailPixels).ToJpeg(JpegQuality)
        );

        int RegionOf(Vector2 point) => Array.FindIndex(regions, region => region.Area.Contains(point / image.Size));
    }
}
