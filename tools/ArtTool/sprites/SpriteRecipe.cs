using SkiaSharp;

namespace Art;

/// <summary>One UI sprite, painted on a transparent background.</summary>
/// <param name="Width">The width in units.</param>
/// <param name="Density">Output pixels per unit. Above 1, because sprites are enlarged on high-resolution
/// screens.</param>
public sealed record SpriteRecipe(string Name, float Width, float Height, Action<Picture> Draw, float Density = 3)
{
    /// <summary>How many units of the layout one unit of the sprite takes.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Edges that keep their width when the sprite is stretched: left, top, right, bottom.</summary>
    public float[]? Border { get; init; }

    /// <summary>Whether the sprite fills its whole area and needs no alpha.</summary>
    public bool Opaque { get; init; }

    public int Seed { get; init; } = 7;

    public SKBitmap Paint(Icons icons)
    {
        // Thin curved lines need more supersampling than large images.
        var over =
            Width * Height < 20_000 ? 3
            : Width * Height * Density * Density < 1_000_000 ? 2
            : 1.5f;
        var picture = new Picture(Width, Height, Density * over, Seed, icons, !Opaque)
        {
            Light = Opaque
                ? new()
                {
                    X = 70,
                    Y = -60,
                    Radius = 300,
                    Colour = "#fff0d8",
                }
                : new()
                {
                    X = Width * 0.2f,
                    Y = Height * -0.6f,
                    Radius = Height * 2,
                    Colour = "#fff4dc",
                },
        };
        Draw(picture);
        if (!Opaque)
            new Finish().CutOut(picture);
        return picture.Image(Density);
    }
}
