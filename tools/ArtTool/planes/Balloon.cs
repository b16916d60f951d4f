using System.Runtime.Intrinsics;

namespace Art;

public static class Balloon
{
    private static readonly Wide Checks = Vector256.Create(0, -1, 0, -1, 0, -1, 0, -1).AsSingle();

    /// <summary>
    /// Inflates a flat shape, and returns the height of a membrane under even pressure, in pixels. A disc becomes a hemisphere.
    /// </summary>
    public static Plane Inflated(this Plane shape)
    {
        var levels = new List<Plane> { shape };
        while (Math.Min(levels[^1].Width, levels[^1].Height) > 36)
            levels.Add(Halved(levels[^1]));

        // Solved on the coarsest grid, then refined: the broad form is there before the fine grid starts.
        Plane? height = null;
        for (var level = levels.Count - 1; level >= 0; level--)
        {
            var inside = levels[level];
            var finer = inside.Like();
            if (height is not null)
                Enlarge(height, finer, inside);
            var rounds =
                level == levels.Count - 1 ? 260
                : level > 2 ? 60
                : level > 0 ? 26
                : 12;
            Relax(finer, inside, rounds, MathF.Pow(4, level));
            height = finer;
        }
        height!.ForEach(at => height.Write(at, Sqrt(Max(height.Read(at), Wide.Zero))));
        return height;
    }

    private static Plane Halved(Plane shape)
    {
        var half = new Plane(shape.Width / 2, shape.Height / 2, shape.Unit / 2);
        for (var y = 0; y < half.Height; y++)
        {
            ReadOnlySpan<float> above = shape.Row(2 * y),
                below = shape.Row(2 * y + 1);
            var row = half.Row(y);
            for (var x = 0; x < row.Length; x++)
                row[x] = (above[2 * x] + above[2 * x + 1] + below[2 * x] + below[2 * x + 1]) / 4;
        }
        return half;
    }

    private static void Enlarge(Plane coarse, Plane fine, Plane inside)
    {
        for (var y = 0; y < fine.Height; y++)
        {
            var fy = Math.Clamp(y / 2f - 0.25f, 0, coarse.Height - 1.001f);
            var top = (int)fy;
            var v = fy - top;
            ReadOnlySpan<float> above = coarse.Row(top),
                below = coarse.Row(top + 1),
                shape = inside.Row(y);
            var row = fine.Row(y);
            for (var x = 0; x < row.Length; x++)
            {
                if (shape[x] <= 0.5f)
                    continue;
                var fx = Math.Clamp(x / 2f - 0.25f, 0, coarse.Width - 1.001f);
                var left = (int)fx;
                var u = fx - left;
                row[x] = (above[left] * (1 - u) + above[left + 1] * u) * (1 - v) + (below[left] * (1 - u) + below[left + 1] * u) * v;
            }
        }
    }

    /// <summary>Red-black relaxation: each pixel becomes the mean of its neighbours plus the pressure.</summary>
    private static void Relax(Plane height, Plane inside, int rounds, float pressure)
    {
        var down = height.Stride;
        for (var half = 0; half < rounds * 2; half++)
        {
            height.ExtendEdges();
            for (var y = 0; y < height.Height; y++)
            {
                var turn = ((y + half) & 1) == 0 ? Checks : ~Checks;
                for (int at = height.At(0, y), end = at + height.Width; at < end; at += 8)
                {
                    var active = turn & (inside.Read(at) > 0.5f);
                    if (!Any(active))
                        continue;
                    var mean =
                        (height.Read(at - 1) + height.Read(at + 1) + height.Read(at - down) + height.Read(at + down)) * 0.25f + pressure;
                    height.Write(at, Pick(active, mean, height.Read(at)));
                }
            }
        }
    }
}
