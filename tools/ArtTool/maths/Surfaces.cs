/*
 * Maps a material name to a function that gives heights for eight positions at once. The functions
 * scale u and v by one over the size of a feature, then add up layers from Noise, each multiplied
 * by its height in units. Tilted turns Voronoi cells into sloping facets for stone and crystal,
 * and Scales lays overlapping rows. Nothing is stored, so a height depends on position and seed
 * alone.
 */
using System.Runtime.Intrinsics;

namespace Art;

/// <summary>Surface textures: the height of a material at a position, both in units.</summary>
public static class Surfaces
{
    public delegate Wide Relief(Wide u, Wide v, int seed);

    /// <summary>
    /// Unequal divisors stretch a pattern: bark is 7 units across and 34 along v, while wood runs
    /// along u. Noise added to a coordinate inside a call bends the lines. Crystal multiplies its
    /// cell sizes 17 and 26 by 0.62, so facets lean equally steeply both ways, by at most 0.31 per
    /// unit.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Relief> All = new Dictionary<string, Relief>
    {
        ["smooth"] = (_, _, _) => Wide.Zero,
        ["skin"] = (u, v, seed) => Noise.Clouds(u * (1 / 7f), v * (1 / 7f), 4, seed) * 0.7f,
        ["fur"] = (_, _, _) => Wide.Zero,
        ["stone"] = (u, v, seed) =>
        {
            var cell = Noise.Cells(u * (1 / 15f), v * (1 / 13f), seed);
            // Tilted needs two random slopes for a cell: Own gives one, and hashing Own * 999
            // gives the other. The last term cuts cracks, as Smooth runs downwards: 1.6 deep at
            // border 0, 0.8 at 0.035 and nothing from 0.07 on.
            return Tilted(cell, 7, 7, seed)
                + Noise.Clouds(u * 0.2f, v * 0.2f, 4, seed) * 0.9f
                + Noise.Ridges(u * (1 / 22f), v * (1 / 22f), 3, seed + 4) * 1.3f
                - Smooth(0.07f, 0, cell.Border) * 1.6f;
        },
        ["scale"] = Scales,
        ["crystal"] = (u, v, seed) =>
            Tilted(
                Noise.Cells(u * (1 / 17f) + Noise.Clouds(u * 0.025f, v * 0.025f, 2, seed) * 0.6f, v * (1 / 26f), seed),
                17 * 0.62f,
                26 * 0.62f,
                seed
            ),
        ["hammered"] = (u, v, seed) =>
            Noise.Cells(u * (1 / 4.2f), v * (1 / 4.2f), seed).Nearest * 0.38f + Noise.Clouds(u * (1 / 13f), v * (1 / 13f), 3, seed) * 0.35f,
        ["bone"] = (u, v, seed) =>
            Noise.Clouds(u * 0.125f, v * 0.125f, 4, seed) * 0.9f
            - Smooth(0.62f, 0.74f, Noise.Clouds(u * 0.2f, v * 0.2f, 3, seed + 8)) * 0.9f,
        ["bark"] = (u, v, seed) =>
            Noise.Ridges(u * (1 / 7f) + Noise.Clouds(u * 0.05f, v * 0.05f, 2, seed) * 2f, v * (1 / 34f), 4, seed) * 2.4f
            + Noise.Clouds(u * (1 / 3f), v * (1 / 6f), 2, seed) * 0.6f,
        ["cloth"] = (u, v, seed) =>
            Noise.Clouds(u * (1 / 9f) + Noise.Clouds(u * (1 / 30f), v * 0.025f, 2, seed) * 2f, v * (1 / 46f), 3, seed) * 1.7f,
        ["water"] = (u, v, seed) =>
        {
            // Shifts the waves by up to 2.2 of their own widths, so that the crests wander.
            var drift = Noise.Clouds(u * (1 / 30f), v * (1 / 30f), 2, seed) * 2.2f;
            return Noise.Ridges(u * (1 / 9f) + drift, v * (1 / 26f) + drift * 0.6f, 4, seed) * 2.3f
                + Noise.Clouds(u * 0.25f, v * (1 / 6f), 3, seed) * 0.7f;
        },
        ["wood"] = (u, v, seed) =>
            Noise.Ridges(u * (1 / 70f) + Noise.Clouds(u * (1 / 90f), v * (1 / 30f), 3, seed) * 0.8f, v * (1 / 5.5f), 4, seed) * 0.9f
            + Noise.Clouds(u * (1 / 12f), v * (1 / 1.6f), 3, seed) * 0.3f,
        ["needles"] = (u, v, seed) =>
            Noise.Ridges(u * 0.2f, v * (1 / 3.4f), 3, seed) * 1.1f + Noise.Clouds(u * (1 / 9f), v * 0.2f, 3, seed) * 0.8f,
    };

    /// <summary>Each cell is a facet that leans its own way.</summary>
    private static Wide Tilted(in Noise.Cell cell, float alongX, float alongY, int seed) =>
        cell.ToX * (cell.Own - 0.5f) * alongX + cell.ToY * (Noise.Hash(Whole(cell.Own * 999f), Vector256.Create(3), seed) - 0.5f) * alongY;

    private static Wide Scales(Wide u, Wide v, int seed)
    {
        const float size = 6.4f;
        // Rows are half a scale apart, 3.2 units, so that they overlap.
        var row = Whole(Floor(v * (2 / size)));
        var best = Wide.Zero;
        // A scale ends 5.63 units after the start of its row, less than two rows, so this row and
        // the one before it suffice.
        for (var above = 0; above < 2; above++)
        {
            var own = row - Vector256.Create(above);
            // Odd rows move sideways by half a scale. The bit test also holds for negative rows.
            var shift = Real(own & WholeWide.One) * 0.5f;
            var centreX = (Floor(u * (1 / size) + shift) + 0.5f - shift) * size;
            var centreY = (Real(own) + 0.2f) * (size / 2);
            var distance = Hypot((u - centreX) * (1 / (size * 0.56f)), (v - centreY) * (1 / (size * 0.78f)));
            // A dome plus a slope along v, which lifts the far end over the next row: 0.9 at the
            // centre, about 0.98 a row spacing further on.
            var height = (1f - distance * distance) * 0.9f + (v - centreY) * (0.9f / size);
            var covers = (distance < 1f) & Vector256.GreaterThanOrEqual(v, centreY - size * 0.2f);
            // Where two scales overlap the higher one shows; gaps stay at 0.
            best = Max(best, Pick(covers, height, Wide.Zero));
        }
        return best * 1.25f + Noise.Clouds(u * (1 / 3f), v * (1 / 3f), 2, seed) * 0.4f;
    }
}
