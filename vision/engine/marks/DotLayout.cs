namespace Tarvel.Vision;

/// <summary>The places of a mark's dots, and how they are read: each against the paper on both sides of it.</summary>
internal sealed class DotLayout
{
    // A dot's brightness as a share of its paper's. Between the two limits the read is in doubt.
    private const float MaxInkShare = 0.72f;
    private const float MinBlankShare = 0.84f;

    /// <summary>The darker side's share of the brighter one. A finger's edge makes a larger step than shading or glare.</summary>
    private const float MinPaperEvenness = 0.84f;

    /// <summary>A dot's paper as a share of the median of all, below which something lies on it.</summary>
    private const float MinPaperShare = 0.62f;

    /// <summary>Of the area that is averaged, as a share of the distance between a dot and its paper.</summary>
    private const float SampleRadius = 0.18f;
    private const int TilePixels = 6;
    private const int TilesPerRow = MarkReadResult.DebugImageSize / TilePixels;

    /// <summary>In layout units. The paper lies halfway to the nearest other dot.</summary>
    private readonly (Vector2 Centre, Vector2 ToPaper)[] dots;

    public DotLayout(ReadOnlySpan<Vector2> points, ReadOnlySpan<float> angles)
    {
        var centres = points[..Math.Min(points.Length, MarkReadResult.MarkArraySize)].ToArray();
        dots = new (Vector2, Vector2)[centres.Length];
        for (var i = 0; i < dots.Length; i++)
        {
            var centre = centres[i];
            var pitch = centres.Where(other => other != centre).Select(other => Vector2.Distance(other, centre)).DefaultIfEmpty().Min();
            var (sin, cos) = MathF.SinCos(i < angles.Length ? angles[i] : 0);
            dots[i] = (centre, new Vector2(cos, sin) * pitch / 2);
        }
    }

    /// <summary>Fills in all of a result but its bits.</summary>
    /// <param name="toFrame">From layout units to frame pixels.</param>
    /// <returns>The bits, or null if any dot is out of view, covered or in doubt.</returns>
    public ulong? Read(GrayImage frame, in Homography toFrame, MarkReadResult result)
    {
        if (dots.Length == 0)
            return null;
        Span<float> ink = stackalloc float[dots.Length];
        Span<float> paper = stackalloc float[dots.Length];
        Span<bool> isClear = stackalloc bool[dots.Length];
        for (var i = 0; i < dots.Length; i++)
        {
            var (centre, toPaper) = dots[i];
            var before = Measure(frame, toFrame, centre - toPaper, toPaper);
            var after = Measure(frame, toFrame, centre + toPaper, toPaper);
            var middle = Measure(frame, toFrame, centre, toPaper);
            ink[i] = middle ?? 0;
            paper[i] = (before + after) / 2 ?? 0;
            isClear[i] = middle is not null && before >= after * MinPaperEvenness && after >= before * MinPaperEvenness;
            result.FoundMarkPoints[i] = toFrame.PerspectiveTransform(centre);
            DrawTile(frame, toFrame, i, result.MarkDebugImage);
        }

        var minPaper = Math.Max(1, Statistics.Median(paper) * MinPaperShare);
        var bits = 0UL;
        result.MarkReadQuality = 1;
        for (var i = 0; i < dots.Length; i++)
        {
            var share = ink[i] / paper[i];
            if (share <= MaxInkShare)
                bits |= 1UL << i;
            result.MarkReadQualities[i] = isClear[i] && paper[i] >= minPaper ? QualityOf(share) : 0;
            result.MarkReadQuality = Math.Min(result.MarkReadQuality, result.MarkReadQualities[i]);
        }
        return result.MarkReadQuality > 0 ? bits : null;
    }

    private static float QualityOf(float inkShare)
    {
        var margin = Math.Max(MaxInkShare - inkShare, inkShare - MinBlankShare);
        return Math.Clamp(margin / (1 - MinBlankShare), 0, 1);
    }

    /// <summary>The mean brightness around a point; null out of view.</summary>
    private static float? Measure(GrayImage frame, in Homography toFrame, Vector2 point, Vector2 toPaper)
    {
        var along = toPaper * SampleRadius;
        var across = new Vector2(-along.Y, along.X);
        ReadOnlySpan<Vector2> offsets = [Vector2.Zero, along, -along, across, -across];
        var sum = 0f;
        foreach (var offset in offsets)
        {
            var pixel = toFrame.PerspectiveTransform(point + offset);
            if (!frame.Contains(pixel))
                return null;
            sum += frame.Sample(pixel);
        }
        return sum / offsets.Length;
    }

    private void DrawTile(GrayImage frame, in Homography toFrame, int dot, Color32[] debugImage)
    {
        var (centre, toPaper) = dots[dot];
        var first = (dot / TilesPerRow * MarkReadResult.DebugImageSize + dot % TilesPerRow) * TilePixels;
        for (var y = 0; y < TilePixels; y++)
        for (var x = 0; x < TilePixels; x++)
        {
            var offset = (new Vector2(x, y) * 2 / (TilePixels - 1) - Vector2.One) * toPaper.Length();
            var pixel = toFrame.PerspectiveTransform(centre + offset);
            var grey = frame.Contains(pixel) ? (byte)frame.Sample(pixel) : byte.MinValue;
            debugImage[first + y * MarkReadResult.DebugImageSize + x] = new Color32(grey, grey, grey);
        }
    }
}
