namespace Art;

/// <summary>Still water: the picture above it, mirrored and broken by ripples.</summary>
public sealed record Water : Layer
{
    public float Y { get; init; }

    public Colour Tint { get; init; }

    public float Mirror { get; init; } = 0.78f;

    public override void Draw(Picture picture)
    {
        Plane red = picture.Red.Copy(),
            green = picture.Green.Copy(),
            blue = picture.Blue.Copy();
        var unit = picture.Unit;
        var light = picture.Light;
        var surface = (int)MathF.Round(Y * unit);
        var seed = picture.Seed;
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var deep = v - surface / unit;
                var far = 1f / (deep * 0.05f + 1f);
                var wave = Noise.Clouds(u * far * 0.03f + 3f, deep * far * 0.9f, 4, seed + 50) - 0.5f;
                var ripple = Noise.Clouds(u * far * 0.09f, deep * far * 1.6f, 3, seed + 51) - 0.5f;
                var fromY = Whole(
                    Clamp(
                        surface - deep * (unit * 0.9f) + (wave * 26f + ripple * 8f) * unit * Min(deep * (1 / 40f) + 0.12f, Wide.One) + 0.5f,
                        0,
                        surface - 1
                    )
                );
                var fromX = Whole(Clamp(u * unit + ripple * (9 * unit) * Min(deep * 0.02f, Wide.One) + 0.5f, 0, red.Width - 1));
                var from = fromY * red.Stride + fromX;
                var mirrored = new WideColour(red.Gather(from), green.Gather(from), blue.Gather(from)) * Same(Mirror);
                var glint =
                    Smooth(0.62f, 0.8f, ripple + 0.5f) * Smooth(0, 10, deep) * Exp(Abs(u - light.X) * (-1 / (light.Radius * 1.3f))) * 0.12f;
                picture.Set(at, WideColour.Mix(mirrored, Tint, Clamp(deep * (1 / 150f) + 0.1f)) + (WideColour)light.Colour * glint);
                picture.Open.Write(at, picture.Open.Read(at) * 0.4f);
            },
            surface
        );
    }
}
