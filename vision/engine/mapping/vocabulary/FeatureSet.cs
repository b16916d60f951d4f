using System.Runtime.InteropServices;
using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>The ORB features of a frame. Each corner is described at several scales, so that it is known from other distances.</summary>
internal sealed class FeatureSet(KeyFrameFeature[] features, Descriptor[] descriptors)
{
    private const int MaxDetectedCorners = 800;
    private const int PatchPixels = 31;
    private const int AngleRadius = 12;

    private (Vocabulary Vocabulary, WordHistogram Words)? cachedWords;

    public static FeatureSet Empty => new([], []);

    public KeyFrameFeature[] Features => features;

    /// <summary>One for each feature.</summary>
    public Descriptor[] Descriptors => descriptors;

    /// <summary>Describes a picture's strongest corners.</summary>
    public static FeatureSet Detect(GrayImage image, MappingSettings settings) =>
        Describe(image, [.. Corners.Detect(image).Take(MaxDetectedCorners).Select(static corner => (corner, MapPointId.None))], settings);

    public static FeatureSet Describe(GrayImage image, List<(Vector2 Pixel, MapPointId Id)> corners, MappingSettings settings)
    {
        var features = new List<KeyFrameFeature>();
        var descriptors = new List<Descriptor>();
        using var orb = ORB.Create(nLevels: 1, edgeThreshold: AngleRadius, patchSize: PatchPixels);
        for (var level = 0; level < settings.Levels; level++)
        {
            var scale = MathF.Pow(settings.ScaleFactor, level);
            var scaled = level == 0 ? image : image.ResizeToArea(image.Width * image.Height / (scale * scale));
            var keyPoints = corners
                .Select((corner, index) => (Pixel: corner.Pixel * scaled.Size / image.Size, Index: index))
                .Where(corner => scaled.Contains(corner.Pixel, AngleRadius + 1))
                .Select(corner => Orient(scaled, corner.Pixel, corner.Index))
                .ToArray();
            if (keyPoints.Length == 0)
                break;

            using var mat = scaled.AsMat();
            using var rows = new Mat();
            orb.Compute(mat, ref keyPoints, rows);
            descriptors.AddRange(MemoryMarshal.Cast<byte, Descriptor>(rows.AsSpan<byte>()));
            foreach (var keyPoint in keyPoints)
            {
                var (pixel, id) = corners[keyPoint.ClassId];
                features.Add(new KeyFrameFeature(pixel, PatchPixels * scale, keyPoint.Angle, keyPoint.Response, level, id));
            }
        }
        return new FeatureSet([.. features], [.. descriptors]);
    }

    /// <summary>For the tracking thread only, since the result is cached.</summary>
    public WordHistogram GetWords(Vocabulary vocabulary)
    {
        if (cachedWords?.Vocabulary != vocabulary)
            cachedWords = (vocabulary, vocabulary.CountWords(descriptors));
        return cachedWords.Value.Words;
    }

    /// <summary>For each feature of the other set, the most similar of this one. The best pairs come first.</summary>
    public IEnumerable<(int Own, int Other)> Match(FeatureSet other, int maxDistanceBits)
    {
        if (descriptors.Length == 0 || other.Descriptors.Length == 0)
            return [];
        using var own = ToMat(descriptors);
        using var others = ToMat(other.Descriptors);
        using var matcher = new BFMatcher(NormTypes.Hamming);
        return matcher
            .Match(others, own)
            .Where(match => match.Distance <= maxDistanceBits)
            .OrderBy(static match => match.Distance)
            .Select(static match => (match.TrainIdx, match.QueryIdx));
    }

    private static Mat ToMat(Descriptor[] rows) => Mat.FromPixelData(rows.Length, Descriptor.Bits / 8, MatType.CV_8UC1, rows);

    /// <summary>Points a corner towards the brighter side of its surroundings, so that its descriptor turns with the picture.</summary>
    private static KeyPoint Orient(GrayImage image, Vector2 pixel, int index)
    {
        var pixels = image.Pixels;
        var momentX = 0;
        var momentY = 0;
        for (var y = -AngleRadius; y <= AngleRadius; y++)
        {
            var reach = (int)MathF.Sqrt(AngleRadius * AngleRadius - y * y);
            var rowCentre = ((int)pixel.Y + y) * image.Width + (int)pixel.X;
            for (var x = -reach; x <= reach; x++)
            {
                momentX += x * pixels[rowCentre + x];
                momentY += y * pixels[rowCentre + x];
            }
        }
        var degrees = (float.RadiansToDegrees(MathF.Atan2(momentY, momentX)) + 360) % 360;
        return new KeyPoint(pixel.ToCv(), PatchPixels, degrees, float.Hypot(momentX, momentY), 0, index);
    }
}
