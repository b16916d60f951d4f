namespace Art;

/// <summary>A bank of mist, thickest at its height.</summary>
public sealed record Mist : Layer
{
    public float Y { get; init; }

    public float Height { get; init; }

    public Colour Colour { get; init; }

    public float Amount { get; init; } = 0.5f;

    /// <summary>Whether the mist stays dense below its height.</summary>
    public bool Deep { get; init; }

    public override void Draw(Picture picture) =>
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var band = Smooth(Y - Height, Y, v);
                if (!Deep)
                    band *= Smooth(Y + Height * 1.3f, Y, v);
                if (!Any(band > 0f))
                    return;
                var seed = picture.Seed;
                var wisps = Smooth(
                    0.3f,
                    0.72f,
                    Noise.Clouds(u * (1 / 44f) + Noise.Clouds(u * (1 / 30f), v * (1 / 14f), 2, seed + 3), v * (1 / 16f), 5, seed + 60)
                );
                if (Deep)
                    wisps = Mix(wisps, Wide.One, band * 0.7f);
                picture.Cover(at, (WideColour)Colour * picture.Reach(u, v), Clamp(band * wisps * Amount));
            },
            (int)((Y - Height) * picture.Unit)
        );
}
