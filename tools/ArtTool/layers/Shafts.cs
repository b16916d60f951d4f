namespace Art;

/// <summary>Light shafts: a radial blur of the unblocked sky towards the light source.</summary>
public sealed record Shafts : Layer
{
    private const int Coarse = 4;
    private const int Samples = 80;

    public float Power { get; init; } = 0.6f;

    public Colour? Colour { get; init; }

    public float Reach { get; init; } = 4;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        var unit = picture.Unit / Coarse;
        int width = picture.Red.Width / Coarse + 1;
        int height = picture.Red.Height / Coarse + 1;
        Plane free = new(width, height, unit),
            beams = new(width, height, unit);
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            int px = Math.Min(picture.Red.Width - 1, x * Coarse + 1);
            int py = Math.Min(picture.Red.Height - 1, y * Coarse + 1);
            float dx = x / unit - light.X;
            float dy = y / unit - light.Y;
            free[x, y] = picture.Open[px, py] / (1 + MathF.Pow(MathF.Sqrt(dx * dx + dy * dy) / (light.Radius * 1.3f), 3));
        }
        float sourceX = light.X * unit;
        float sourceY = light.Y * unit;
        beams.ForEach(
            (at, u, v) =>
            {
                Wide x = u * unit,
                    y = v * unit,
                    toX = (sourceX - x) * (0.97f / Samples),
                    toY = (sourceY - y) * (0.97f / Samples),
                    sum = Wide.Zero,
                    px = x,
                    py = y;
                var weight = 1f;
                for (var i = 0; i < Samples; i++)
                {
                    var from = Whole(Floor(Clamp(py, 0, height - 1))) * free.Stride + Whole(Clamp(px, 0, width - 1));
                    sum += free.Gather(from) * weight;
                    weight *= 0.99f;
                    px += toX;
                    py += toY;
                }
                Wide dx = x - sourceX,
                    dy = y - sourceY,
                    far = Hypot(dx, dy) + 1e-4f,
                    cos = dx / far,
                    sin = dy / far;
                var fan =
                    Noise.Value(cos * 6f + 20f, sin * 6f + 20f, picture.Seed + 8)
                        * (Noise.Value(cos * 17f + 50f, sin * 17f + 50f, picture.Seed + 9) * 0.9f + 0.4f)
                        * 0.9f
                    + 0.55f;
                var reach = far * (1 / (unit * light.Radius * Reach));
                beams.Write(at, sum * (1f / Samples) * fan / (reach * reach + 1f));
            }
        );
        beams.ExtendEdges();
        WideColour colour = Colour ?? light.Colour;
        picture.Red.ForEach(
            (at, u, v) =>
            {
                Wide x = Clamp(u * unit, 0, width - 1.01f),
                    y = Clamp(v * unit, 0, height - 1.01f),
                    left = Floor(x),
                    top = Floor(y);
                var from = Whole(top) * beams.Stride + Whole(left);
                var above = Mix(beams.Gather(from), beams.Gather(from, 1), x - left);
                var below = Mix(beams.Gather(from, beams.Stride), beams.Gather(from, beams.Stride + 1), x - left);
                picture.Shine(at, colour * (Mix(above, below, y - top) * Power));
            }
        );
    }
}
