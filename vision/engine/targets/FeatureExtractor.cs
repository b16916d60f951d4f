using System.Runtime.InteropServices;
using OpenCvSharp;

namespace Tarvel.Vision;

/// <summary>Finds ORB features that are spread over a picture.</summary>
internal static class FeatureExtractor
{
    private const int MaxCandidates = 30_000;
    private const float ScaleStep = 1.2f;
    private const int MinCornerContrast = 10;
    private const int EdgePixels = 16;
    private const int CellPixels = 24;

    /// <summary>
    /// Takes the best corner of each cell and scale, then the second best, and so on. The strongest corners alone would be
    /// the dots and the letters, which all cards share.
    /// </summary>
    /// <param name="isWanted">Filters corners by their position.</param>
    public static Feature[] Extract(GrayImage image, int scaleCount, int maxCount, Func<Vector2, bool> isWanted)
    {
        using var mat = image.AsMat();
        using var orb = ORB.Create(MaxCandidates, ScaleStep, scaleCount, EdgePixels, fastThreshold: MinCornerContrast);
        var chosen = orb.Detect(mat)
            .Where(corner => isWanted(corner.Pt.FromCv()))
            .GroupBy(CellOf)
            .SelectMany(static cell => cell.OrderByDescending(static corner => corner.Response).Index())
            .OrderBy(static ranked => ranked.Index)
            .ThenByDescending(static ranked => ranked.Item.Response)
            .Take(maxCount)
            .Select(static ranked => ranked.Item)
            .ToArray();
        if (chosen.Length == 0)
            return [];

        using var rows = new Mat();
        orb.Compute(mat, ref chosen, rows);
        var descriptors = MemoryMarshal.Cast<byte, Descriptor>(rows.AsSpan<byte>());
        var features = new Feature[chosen.Length];
        for (var i = 0; i < features.Length; i++)
        {
            var keypoint = new Keypoint(chosen[i].Pt.FromCv(), float.DegreesToRadians(chosen[i].Angle), chosen[i].Size);
            features[i] = new Feature(keypoint, descriptors[i]);
        }
        return features;
    }

    private static (int Scale, int Column, int Row) CellOf(KeyPoint corner)
    {
        var cellSize = CellPixels * MathF.Pow(ScaleStep, corner.Octave);
        return (corner.Octave, (int)(corner.Pt.X / cellSize), (int)(corner.Pt.Y / cellSize));
    }
}
