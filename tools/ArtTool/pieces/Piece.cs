using SkiaSharp;

namespace Art;

/// <summary>One UI sprite, painted on a transparent background.</summary>
/// <param name="Width">In units, by which all materials are measured.</param>
/// <param name="Density">Pixels that are kept for each unit: pieces are drawn larger on fine screens and close to the eye.</param>
public sealed record Piece(string Name, float Width, float Height, Action<Picture> Draw, float Density = 3)
{
    /// <summary>How many units of the layout one unit of the piece takes.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Edges that keep their width when the piece is stretched: left, top, right, bottom.</summary>
    public float[]? Border { get; init; }

    /// <summary>For pieces that fill their whole area.</summary>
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
