/*
 * Paints a sunken floor wherever Coverage is set. Draw inverts and blurs the coverage into a plane
 * that is high near and beyond the rim, then reads it at two opposite offsets: one gives the
 * shadow, the other a faint light. Both readings go through Rim, which keeps the shifted positions
 * inside the plane.
 */
using System.Runtime.Intrinsics;
using Newtonsoft.Json;

namespace Art;

/// <summary>A flat floor below the surface: the rim's shadow falls into it from the upper left.</summary>
public sealed record Hollow : Layer
{
    private const float ShadowX = 1.2f;
    private const float ShadowY = 2.4f;

    /// <summary>
    /// Has no place in the art files: the code that creates the layer must supply it.
    /// </summary>
    [JsonIgnore]
    public required Plane Coverage { get; init; }

    public Ramp Ramp { get; init; } = "#030206 #0C0810 #1C1420 #3C2C3C #806878";

    public float Gain { get; init; } = 0.42f;

    public float Depth { get; init; } = 3;

    /// <summary>The middle of the lamp's spot, and its size.</summary>
    public float[]? Spot { get; init; }

    public override void Draw(Picture picture)
    {
        var unit = picture.Unit;
        var rim = Coverage.Like();
        rim.ForEach(at => rim.Write(at, 1f - Coverage.Read(at)));
        rim = rim.Blurred(Depth * unit);
        int dx = (int)MathF.Round(ShadowX * unit);
        int dy = (int)MathF.Round(ShadowY * unit);
        // Centre x, centre y and size; at one size from the centre Gain is divided by 2.2.
        var spot = Spot ?? [picture.Width / 2, picture.Height / 2, 220];
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var cover = Coverage.Read(at);
                if (!Any(cover > 0.004f))
                    return;
                // Back from picture units to pixel indices, which the shifted readings and the
                // grain need.
                WholeWide x = Whole(u * unit + 0.5f),
                    y = Whole(v * unit + 0.5f);
                // Reading up and to the left finds the rim early there, so the shadow lies along
                // the upper left edge.
                var shade = Clamp(Rim(x - Vector256.Create(dx), y - Vector256.Create(dy)) * 1.5f);
                // The opposite offset brightens the lower right edge.
                var lit = Clamp(Rim(x + Vector256.Create(dx), y + Vector256.Create(dy)));
                var distance = Hypot(u - spot[0], v - spot[1]) * (1 / spot[2]);
                var value =
                    Gain / (distance * distance * 1.2f + 1f)
                    + (Noise.Clouds(u * (1 / 60f), v * (1 / 60f), 4, picture.Seed + 41) - 0.5f) * 0.16f
                    + (Noise.Hash(x >> 1, y >> 1, 3) - 0.5f) * 0.035f
                    + lit * 0.1f;
                picture.Block(at, Ramp.At(value) * (1f - shade * 0.85f), cover);
            }
        );

        Wide Rim(WholeWide x, WholeWide y) =>
            rim.Gather(
                Vector256.Min(Vector256.Max(y, WholeWide.Zero), Vector256.Create(rim.Height - 1)) * rim.Stride
                    + Vector256.Min(Vector256.Max(x, WholeWide.Zero), Vector256.Create(rim.Width - 1))
            );
    }
}
