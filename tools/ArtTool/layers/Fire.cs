namespace Art;

/// <summary>Fire, steam or magic: hot in its thick middle, coloured at its thin edge.</summary>
public record Fire : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    /// <summary>Whether the shapes are positioned relative to the lamp.</summary>
    public bool AtLight { get; init; }

    public Ramp Ramp { get; init; } = "flame";

    public Colour Colour { get; init; } = "#ff6a18";

    /// <summary>How thick it must be to glow white.</summary>
    public float Thick { get; init; } = 5;

    public float Halo { get; init; } = 7;

    public float HaloPower { get; init; } = 0.7f;

    public float Unrest { get; init; } = 0.7f;

    /// <summary>It is cut out as well, to step over the card's frame.</summary>
    public bool Figure { get; init; }

    public override void Draw(Picture picture)
    {
        var coverage = Cover(picture);
        Plane height = coverage.Inflated(),
            wide = coverage.Blurred(Halo * picture.Unit),
            near = coverage.Blurred(Halo * 0.3f * picture.Unit);
        var figure = Figure ? picture.MarkFigure() : null;
        coverage.ForEach(
            (at, u, v) =>
            {
                var cover = coverage.Read(at);
                figure?.Write(at, Max(figure.Read(at), cover));
                if (Any(cover > 0.004f))
                {
                    var heat =
                        height.Read(at) * (0.62f / (Thick * picture.Unit))
                        + 0.3f
                        + (Noise.Clouds(u * (1 / 9f), v * (1 / 9f), 4, picture.Seed + 66) - 0.5f) * Unrest;
                    picture.Cover(at, Ramp.At(heat) * Same(1.4f), cover * 0.95f);
                    var open = picture.Open.Read(at);
                    picture.Open.Write(at, picture.Transparent ? open * (1f - cover * 0.95f) : Max(open, cover * 0.6f));
                }
                var halo = (wide.Read(at) * 0.75f + near.Read(at) * 0.5f) * HaloPower;
                picture.Shine(at, (Colours)Colour * halo);
                // On a clear ground, light is seen only where it also covers.
                if (picture.Transparent)
                    picture.Open.Write(at, picture.Open.Read(at) * (1f - Clamp(halo)));
            }
        );
    }

    protected virtual Plane Cover(Picture picture) =>
        picture.Stencil(
            AtLight ? Shapes.Select(shape => shape with { X = shape.X + picture.Light.X, Y = shape.Y + picture.Light.Y }) : Shapes
        );
}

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
        float dx = Points[^1][0] - Points[0][0],
            dy = Points[^1][1] - Points[0][1],
            length = MathF.Sqrt(dx * dx + dy * dy);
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
