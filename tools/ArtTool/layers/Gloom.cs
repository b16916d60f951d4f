namespace Art;

/// <summary>Turns day into dusk: what is painted so far becomes darker and deeper in colour, least of all near the lamp.</summary>
public sealed record Gloom : Layer
{
    private static readonly Colour Dusk = new(0.11f, 0.13f, 0.24f);

    /// <summary>From 0, which changes nothing, to 1.</summary>
    public float Amount { get; init; }

    public override void Draw(Picture picture)
    {
        if (Amount <= 0)
            return;
        var light = picture.Light;
        picture.Red.ForEach(
            (at, u, v) =>
            {
                var distance = Hypot(u - light.X, v - light.Y) * (1 / (light.Radius * 1.7f));
                var spared = Exp(-distance * distance) * 0.72f;
                if (light.Disc != Disc.None)
                    spared = Max(spared, Smooth(0.75f, 0.4f, distance) * 0.93f);
                var depth = (1f - spared) * Amount;
                var colour = picture.At(at);
                // Darkening alone would make pale colours grey. Multiplying a colour by its own hue keeps it rich.
                var hue = colour * (1f / (Max(Max(colour.Red, colour.Green), colour.Blue) + 1e-4f));
                picture.Set(at, colour * WideColour.Mix(Colour.White, hue, depth * 0.6f) * WideColour.Mix(Colour.White, Dusk, depth));
            }
        );
    }
}
