/*
 * Paints a textured floor in perspective and the soft shadows that lie on it. Ground turns each
 * pixel below the horizon into floor coordinates, takes heights from Relief, shades by comparing
 * two of them, and fades the result into haze near the horizon. Shade only darkens an ellipse, so
 * it must be drawn after the floor it falls on.
 */
namespace Art;

/// <summary>A floor that runs away towards the horizon.</summary>
public sealed record Ground : Layer
{
    public enum Form
    {
        Rough,
        Tile,
        Grass,
    }

    private const float Near = 2;

    public Form Kind { get; init; }

    public float Y { get; init; }

    public Colour Colour { get; init; }

    public Colour Lit { get; init; }

    public float Haze { get; init; } = 0.5f;

    public float HazeHeight { get; init; } = 22;

    public float Scale { get; init; } = 1;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        var seed = picture.Seed;
        picture.Red.ForEach(
            (at, u, v) =>
            {
                // The lower limit keeps far finite for pixels at or above the horizon: 60 / 0.05
                // is 1200 at most.
                var down = Max(v - (Y - Near), Same(0.05f));
                var edge = Clamp((down - Near) * (1 / 3f) - Noise.Clouds(u * (1 / 16f), Same(2), 3, seed + 71) * 1.2f + 0.6f);
                if (!Any(edge > 0f))
                    return;
                var far = 60f / down;
                Wide x = (u - picture.Width / 2) * far * (Scale / 22),
                    z = far * (2.2f * Scale) + 9f;
                var aside = Pick(u < light.X, Same(0.05f), Same(-0.05f)) * far * 0.5f;
                // A spot higher than its neighbour towards the lamp and the horizon is lit; level
                // ground gets 0.35 before the division of light by distance.
                var lit = Clamp((Relief(x, z, seed) - Relief(x + aside, z + far * 0.06f, seed)) * 3.4f / (far * 0.2f + 1f) + 0.35f);
                var distance = Hypot((u - light.X) * 0.7f, v - Y) * (1 / (light.Radius * 2.6f));
                var colour = WideColour.Mix(Colour, Lit, lit * (0.65f / (distance * distance + 1f) + 0.35f));
                var haze = Clamp(Exp((down - Near) * (-1 / HazeHeight)) * Haze);
                picture.Block(at, WideColour.Mix(colour, (WideColour)picture.Haze * picture.Reach(u, v), haze), edge);
            },
            (int)((Y - Near) * picture.Unit)
        );
    }

    private Wide Relief(Wide x, Wide z, int seed) =>
        Kind switch
        {
            Form.Tile => Noise.Clouds(x * 1.5f, z * 1.5f, 4, seed + 70) * 0.35f - Smooth(0.09f, 0, Min(ToJoint(x), ToJoint(z)) * 2f) * 0.5f,
            Form.Grass => Noise.Clouds(x * 7f, z * 1.2f, 4, seed + 70),
            _ => Noise.Ridges(x * 0.9f, z * 0.9f, 5, seed + 70),
        };

    /// <summary>
    /// Half the distance to the nearest even number: 2.2 gives 0.1 and 3 gives 0.5, so joints lie
    /// two apart.
    /// </summary>
    private static Wide ToJoint(Wide value) => Abs(value * 0.5f - Round(value * 0.5f));
}

/// <summary>The soft shadow that a standing thing has on the ground.</summary>
public sealed record Shade : Layer
{
    public float X { get; init; }

    public float Y { get; init; }

    public float Width { get; init; }

    public float Height { get; init; }

    public float Amount { get; init; } = 0.6f;

    public override void Draw(Picture picture) =>
        picture.Red.ForEach(
            (at, u, v) =>
            {
                // Three heights above the centre the shadow has shrunk to exp(-14.4), so Draw
                // starts there.
                Wide x = (u - X) * (1 / Width),
                    y = (v - Y) * (1 / Height);
                picture.Cover(at, Colour.Black, Exp((x * x + y * y) * -1.6f) * Amount);
            },
            (int)((Y - 3 * Height) * picture.Unit)
        );
}
