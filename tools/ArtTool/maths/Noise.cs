/*
 * Computes noise for eight positions at once, with no state beyond the arguments. Hash and Value
 * mix whole cell coordinates with the seed and pass them to Scatter, which gives the random number
 * of a cell. Clouds and Ridges add up octaves of Value, Jagged adds up straight lines between
 * hashes along one axis, and Cells places one point in a cell and finds the nearest.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Art;

/// <summary>Procedural noise. The same seed gives the same values on every machine.</summary>
public static class Noise
{
    /// <summary>
    /// Odd multipliers that spread column, row and seed over 32 bits; the products wrap on
    /// overflow, which the hash relies on. Changing one changes the pattern of every noise here.
    /// </summary>
    private const uint AlongX = 374761393;
    private const uint AlongY = 668265263;
    private const uint AlongSeed = 974634777;

    /// <summary>A value from 0 to 1 that belongs to a cell of the grid.</summary>
    public static Wide Hash(WholeWide x, WholeWide y, int seed) =>
        Scatter(x.AsUInt32() * AlongX + y.AsUInt32() * AlongY + Vector256.Create((uint)seed * AlongSeed));

    /// <summary>Value noise: smooth interpolation between the values of the cells.</summary>
    public static Wide Value(Wide x, Wide y, int seed)
    {
        var left = Floor(x);
        var top = Floor(y);
        var u = x - left;
        var v = y - top;
        // Eases the fraction so that slope and curvature are zero at both cell edges and no crease
        // shows there: 0.25 becomes about 0.104 and 0.5 stays 0.5.
        u = u * u * u * (u * (u * 6f - 15f) + 10f);
        v = v * v * v * (v * (v * 6f - 15f) + 10f);
        var x0 = Whole(left).AsUInt32() * AlongX;
        var y0 = Whole(top).AsUInt32() * AlongY + Vector256.Create((uint)seed * AlongSeed);
        // Adding the multiplier once gives the same product as hashing the next column, so the
        // corners match Hash without another multiplication.
        var x1 = x0 + Vector256.Create(AlongX);
        var y1 = y0 + Vector256.Create(AlongY);
        Wide a = Scatter(x0 + y0),
            b = Scatter(x1 + y0),
            c = Scatter(x0 + y1),
            d = Scatter(x1 + y1);
        // Bilinear blend of the corners: u = v = 0 gives a, and u = v = 1 cancels down to d.
        return a + (b - a) * u + (c - a) * v + (a - b - c + d) * u * v;
    }

    /// <summary>Fractal noise, for clouds, stains and wear.</summary>
    public static Wide Clouds(Wide x, Wide y, int octaves, int seed)
    {
        var sum = Wide.Zero;
        float weight = 0.5f;
        float total = 0;
        for (var i = 0; i < octaves; i++)
        {
            // Octaves use seeds 17 apart, so that they do not repeat one pattern. A caller that
            // wants independent noise should not offset its seed by a multiple of 17.
            sum += Value(x, y, seed + i * 17) * weight;
            total += weight;
            // Weights halve while the step below enlarges the coordinates about 2.004 times and
            // turns them by about 36 degrees, so finer detail counts for less.
            weight *= 0.5f;
            // Each octave is turned, or the grid would show.
            (x, y) = (x * 1.62f - y * 1.18f + 7.3f, x * 1.18f + y * 1.62f);
        }
        // Brings the sum back to 0 to 1: four octaves weigh 0.9375 together. At least one octave
        // is needed, since zero would give 0 times infinity, which is NaN.
        return sum * (1 / total);
    }

    /// <summary>Ridged noise, for rock, bark and foam.</summary>
    public static Wide Ridges(Wide x, Wide y, int octaves, int seed)
    {
        var sum = Wide.Zero;
        var crest = Wide.One;
        float weight = 0.5f;
        float total = 0;
        for (var i = 0; i < octaves; i++)
        {
            // Folds the noise so that 0.5 becomes a crest of 1, while 0 and 1 become valleys.
            var value = 1f - Abs(Value(x, y, seed + i * 17) * 2f - 1f);
            // Squares the value to sharpen the crest, then scales it by the previous octave. Noise
            // of 0.2 folds to 0.4 and gives 0.16, so the next octave is held to 0.256 of its
            // strength: detail gathers on the ridges and valleys stay smooth.
            value *= value * crest;
            crest = Clamp(value * 1.6f);
            sum += value * weight;
            total += weight;
            weight *= 0.5f;
            (x, y) = (x * 1.66f - y * 1.17f + 5.1f, x * 1.17f + y * 1.66f + 1.7f);
        }
        return sum * (1 / total);
    }

    /// <summary>Fractal noise made of straight segments, for jagged lines.</summary>
    public static Wide Jagged(Wide x, int seed, int octaves = 6)
    {
        var sum = Wide.Zero;
        float weight = 0.5f;
        float total = 0;
        // A fixed row, as the noise runs along x alone.
        var row = Vector256.Create(7);
        for (var i = 0; i < octaves; i++)
        {
            var left = Floor(x);
            var cell = Whole(left);
            // The fraction is not eased here, which leaves a corner at each whole x.
            sum += Mix(Hash(cell, row, seed + i), Hash(cell + WholeWide.One, row, seed + i), x - left) * weight;
            total += weight;
            weight *= 0.47f;
            // The shift keeps the corners of the octaves from all meeting at x = 0.
            x = x * 2.13f + 3.7f;
        }
        return sum * (1 / total);
    }

    /// <summary>Cellular (Voronoi) noise.</summary>
    public static Cell Cells(Wide x, Wide y, int seed)
    {
        var column = Whole(Floor(x));
        var row = Whole(Floor(y));
        // Larger than a distance to a point in the nine cells can be (under 2.7), so the first
        // cell visited replaces it.
        Wide nearest = Same(9),
            second = Same(9),
            own = default,
            toX = default,
            toY = default;
        for (var j = -1; j < 2; j++)
        for (var i = -1; i < 2; i++)
        {
            var cx = column + Vector256.Create(i);
            var cy = row + Vector256.Create(j);
            // The point lies from 0.1 to 0.9 inside its cell. Seeds seed, seed + 1 and seed + 2
            // keep its x, its y and the cell's own value independent.
            var dx = Real(cx) + 0.1f + Hash(cx, cy, seed) * 0.8f - x;
            var dy = Real(cy) + 0.1f + Hash(cx, cy, seed + 1) * 0.8f - y;
            var distance = Hypot(dx, dy);
            var nearer = distance < nearest;
            // Must run before nearest is overwritten, because the old nearest becomes the second
            // when a closer point turns up.
            second = Pick(nearer, nearest, Min(second, distance));
            nearest = Pick(nearer, distance, nearest);
            own = Pick(nearer, Hash(cx, cy, seed + 2), own);
            toX = Pick(nearer, dx, toX);
            toY = Pick(nearer, dy, toY);
        }
        // Border is the difference of the two distances, in cell sizes: 0 where two points are
        // equally near, 0.2 for distances 0.3 and 0.5.
        return new(nearest, second - nearest, own, toX, toY);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Wide Scatter(Vector256<uint> hash)
    {
        // Shifts and odd multiplications lose no bits, so different inputs stay different until
        // the low 8 bits are dropped at the end. The remaining 24 fit a float exactly, and the
        // result stays just below 1.
        hash = (hash ^ (hash >>> 13)) * 1274126177u;
        hash = (hash ^ (hash >>> 16)) * 2246822519u;
        hash ^= hash >>> 15;
        return Vector256.ConvertToSingle((hash >>> 8).AsInt32()) * (1f / (1 << 24));
    }

    /// <param name="Border">Distance to the crack around the cell.</param>
    /// <param name="Own">A value from 0 to 1 that the whole cell shares.</param>
    public readonly record struct Cell(Wide Nearest, Wide Border, Wide Own, Wide ToX, Wide ToY);
}
