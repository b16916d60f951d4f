using System.Runtime.InteropServices;

namespace Tarvel.Vision;

/// <summary>Finds printed dots in a rectified picture: small dark spots with bright paper all around them.</summary>
internal sealed class DotFinder
{
    /// <summary>The middle of a dot as a share of the darkest paper around it.</summary>
    private const float MaxInkShare = 0.8f;

    /// <summary>In levels of 255. Less is noise.</summary>
    private const int MinContrast = 6;

    private readonly int width;
    private readonly int paperRadius;

    /// <summary>The indices of the pixels that may be the middle of a dot.</summary>
    private readonly int[] searched;

    /// <summary>From the index of a pixel to those of the paper around a dot in its place.</summary>
    private readonly int[] ring;

    /// <param name="places">Where dots are expected.</param>
    /// <param name="searchRadius">How far from these places they are searched.</param>
    /// <param name="paperRadius">From the middle of a dot to the paper around it.</param>
    /// <param name="width">Of the picture.</param>
    public DotFinder(Vector2[] places, int searchRadius, int paperRadius, int width)
    {
        this.width = width;
        this.paperRadius = paperRadius;
        var diagonal = (int)MathF.Round(paperRadius * MathF.Sqrt(0.5f));
        var right = new[] { paperRadius, diagonal, 0, -diagonal, -paperRadius, -diagonal, 0, diagonal };
        ring = [.. right.Select((x, i) => x + right[(i + 2) % right.Length] * width)];

        var pixels = new SortedSet<int>();
        foreach (var place in places)
            for (var y = -searchRadius; y <= searchRadius; y++)
            for (var x = -searchRadius; x <= searchRadius; x++)
                if (x * x + y * y <= searchRadius * searchRadius)
                    pixels.Add(((int)place.Y + y) * width + (int)place.X + x);
        searched = [.. pixels];
    }

    /// <summary>Returns the dot nearest to a place, or null if none is within reach.</summary>
    public static Vector2? FindNearest(List<Vector2> dots, Vector2 place, float reach)
    {
        Vector2? nearest = null;
        var least = reach * reach;
        foreach (var dot in dots)
        {
            var distance = Vector2.DistanceSquared(dot, place);
            if (distance > least)
                continue;
            least = distance;
            nearest = dot;
        }
        return nearest;
    }

    public List<Vector2> Find(GrayImage picture)
    {
        var spots = new List<Spot>();
        foreach (var pixel in searched)
        {
            var contrast = MeasureContrast(picture.Pixels, pixel);
            if (contrast > 0)
                AddToSpot(spots, new Vector2(pixel % width + 0.5f, pixel / width + 0.5f), contrast);
        }
        return spots.ConvertAll(static spot => spot.Centre);
    }

    /// <summary>Zero unless the pixel is in the middle of a dot.</summary>
    private int MeasureContrast(byte[] pixels, int pixel)
    {
        var middle = pixels[pixel];
        var paper = int.MaxValue;
        foreach (var offset in ring)
        {
            paper = Math.Min(paper, pixels[pixel + offset]);
            if (middle > paper * MaxInkShare || paper - middle < MinContrast)
                return 0;
        }
        return paper - middle;
    }

    /// <summary>Pixels near each other belong to one dot.</summary>
    private void AddToSpot(List<Spot> spots, Vector2 pixel, float contrast)
    {
        foreach (ref var spot in CollectionsMarshal.AsSpan(spots))
        {
            if (Vector2.DistanceSquared(spot.Centre, pixel) > paperRadius * paperRadius)
                continue;
            spot = new Spot(spot.WeightedSum + pixel * contrast, spot.Weight + contrast);
            return;
        }
        spots.Add(new Spot(pixel * contrast, contrast));
    }

    private readonly record struct Spot(Vector2 WeightedSum, float Weight)
    {
        public Vector2 Centre => WeightedSum / Weight;
    }
}
