/*
 * Adds a round light to the picture, its brightness set by the distance from the centre counted in
 * radii.
 */
namespace Art;

/// <summary>A hot dot with a halo.</summary>
public sealed record Glow : Layer
{
    public float X { get; init; }

    public float Y { get; init; }

    public float Radius { get; init; } = 2;

    public Colour Colour { get; init; }

    public float Power { get; init; } = 1;

    public override void Draw(Picture picture)
    {
        // The light ends six radii out, so higher rows are skipped: Y 50 with Radius 2 starts at
        // 38 units.
        var from = (int)((Y - Radius * 6) * picture.Unit);
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var distance = Hypot(u - X, v - Y) * (1 / Radius);
                if (!Any(distance < 6f))
                    return;
                var halo = Max(Wide.Zero, 1f - distance * (1 / 6f));
                var square = distance * distance;
                // The core is added without Colour, which pulls the centre towards white.
                var core = Pick(distance < 1.4f, Exp(square * -5f) * (Power * 0.7f), Wide.Zero);
                picture.Shine(at, (WideColour)Colour * ((Exp(square * -1.2f) * 1.5f + halo * halo * halo * 0.2f) * Power) + core);
            },
            from
        );
    }
}
