using System.Runtime.Intrinsics;

namespace Art;

/// <summary>
/// A line of hills or peaks. Each has a lit and a shaded face, which waver downwards; the foot dissolves in haze.
/// </summary>
public sealed record Ridge : Layer
{
    public enum Form
    {
        Jagged,
        Soft,
        Mesa,
    }

    public Form Kind { get; init; }

    public float Y { get; init; }

    public float Height { get; init; }

    /// <summary>How wide a hill is.</summary>
    public float Scale { get; init; } = 50;

    /// <summary>How much higher the land is at the sides than at <see cref="ValleyX"/>.</summary>
    public float Valley { get; init; }

    public float? ValleyX { get; init; }

    public Colour Colour { get; init; }

    public Colour? Lit { get; init; }

    public Colour? Snow { get; init; }

    public float Haze { get; init; }

    public float Mist { get; init; } = 0.35f;

    public float? MistHeight { get; init; }

    public float Relief { get; init; } = 0.9f;

    /// <summary>
    /// Over this distance from the light the lit side of the hills changes gradually. With 0 it changes at a vertical line.
    /// </summary>
    public float LightBlend { get; init; }

    public int Seed { get; init; }

    public override void Draw(Picture picture)
    {
        int seed = picture.Seed * 13 + Seed * 101;
        int width = picture.Red.Width;
        var unit = picture.Unit;
        var light = picture.Light;
        // The outline extends past both sides, because the shading samples it there to find the slope.
        var beyond = (int)(64 * unit) / 8 * 8;
        var outline = new float[width + 2 * beyond + 16];
        for (var i = 0; i < outline.Length - 8; i += 8)
            Outline((Steps + (i - beyond)) * (1 / unit), seed, picture.Width).CopyTo(outline, i);
        var top = outline.AsSpan(beyond, width).ToArray().Min();

        picture.Red.ForEach(
            (at, u, v) =>
            {
                var from = Read(u);
                var amount = Clamp((v - from) * unit);
                if (!Any(amount > 0f))
                    return;
                var deep = Max(v - from, Wide.Zero);
                var waver = Noise.Clouds(u * (1 / 13f), v * (1 / 15f), 4, seed + 5) - 0.5f;
                var along = u + waver * Min(deep * 1.5f + 2f, Same(60));
                var step = deep * 0.08f + 1.6f;
                var side = LightBlend > 0 ? Clamp((Same(light.X) - u) * (1 / LightBlend), -1, 1) : Pick(u < light.X, Wide.One, -Wide.One);
                var slope = (Read(along + step) - Read(along - step)) / (step * 2f) * side;
                var lit = Smooth(-0.25f, 0.75f, slope + waver * 1.1f) * (Noise.Clouds(u * 0.2f, v * (1 / 9f), 4, seed + 8) * 0.9f + 0.55f);
                lit *= Clamp(1.1f - deep * (1 / (Height * 2 + 30)));
                var colour = WideColour.Mix(Colour, Lit ?? Colour, Clamp(lit) * Relief);
                if (Snow is { } snow)
                    colour = WideColour.Mix(
                        colour,
                        (WideColour)snow * (lit * 0.9f + 0.3f),
                        Smooth(Height * 0.32f, Height * 0.12f, deep + waver * (Height * 0.7f))
                    );
                var haze = Clamp(Smooth(0, MistHeight ?? Height * 1.1f, deep) * Mist + Haze);
                picture.Cover(at, WideColour.Mix(colour, (WideColour)picture.Haze * picture.Reach(u, v), haze), amount);
                picture.Open.Write(at, picture.Open.Read(at) * (1f - amount * (1f - haze * 0.35f)));
            },
            (int)(top * unit)
        );

        Wide Read(Wide u)
        {
            var place = Whole(Clamp(u * unit + (beyond + 0.5f), 0, outline.Length - 9));
            Span<float> found = stackalloc float[8];
            for (var i = 0; i < 8; i++)
                found[i] = outline[place[i]];
            return Vector256.Create<float>(found);
        }
    }

    private Wide Outline(Wide u, int seed, float width)
    {
        var x = u * (1 / Scale);
        var height = Kind switch
        {
            Form.Soft => Noise.Clouds(x, Same(3), 4, seed),
            Form.Mesa => Smooth(0.42f, 0.5f, Noise.Value(x, Same(3), seed)) * 0.62f
                + Smooth(0.5f, 0.56f, Noise.Value(x * 1.7f + 5f, Same(3), seed + 3)) * 0.3f
                + Noise.Jagged(u * (1 / 9f), seed, 4) * 0.1f,
            _ => Power(Noise.Jagged(x, seed), 1.25f),
        };
        var sides = Valley == 0 ? Wide.Zero : Power(Abs(u - (ValleyX ?? width / 2)) * (2 / width), 1.3f) * Valley;
        return Y - height * Height - sides;
    }
}
