namespace Art;

/// <summary>A tongue of fire along points, its edge torn.</summary>
public sealed record Breath : Fire
{
    /// <summary>Each point is x, y and the width there.</summary>
    public float[][] Points { get; init; } = [];

    public float Tear { get; init; } = 0.75f;

    protected override Plane Cover(Picture picture)
    {
        var along = new List<(float X, float Y, float Width)>();
        for (var i = 1; i < Points.Length; i++)
        for (var step = 0; step < 16; step++)
        {
            float[] a = Points[i - 1],
                b = Points[i];
            along.Add((Mix(a[0], b[0], step / 16f), Mix(a[1], b[1], step / 16f), Mix(a[2], b[2], step / 16f)));
        }
        float dx = Points[^1][0] - Points[0][0];
        float dy = Points[^1][1] - Points[0][1];
        float length = MathF.Sqrt(dx * dx + dy * dy);
        (dx, dy) = (dx / length, dy / length);
        var cover = picture.Red.Like();
        cover.ForEach(
            (at, u, v) =>
            {
                var inside = Same(-9);
                foreach (var (x, y, width) in along)
                    inside = Max(inside, 1f - Hypot(u - x, v - y) * (1 / width));
                if (!Any(inside > -0.9f))
                    return;
                Wide forward = u * dx + v * dy,
                    aside = v * dx - u * dy;
                var torn =
                    Noise.Ridges(forward * (1 / 34f), aside * (1 / 11f), 4, picture.Seed + 81)
                    + Noise.Clouds(forward * (1 / 22f), aside * 0.125f, 3, picture.Seed + 82)
                    - 0.9f;
                cover.Write(at, Pick(inside > -0.9f, Smooth(0, 0.14f, inside + torn * Tear), Wide.Zero));
            }
        );
        return cover;
    }
}
