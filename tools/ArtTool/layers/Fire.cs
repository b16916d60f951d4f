namespace Art;

/// <summary>Fire, steam or magic: hot in its thick middle, coloured at its thin edge.</summary>
public record Fire : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    /// <summary>Whether the shapes are positioned relative to the lamp.</summary>
    public bool AtLight { get; init; }

    public Ramp Ramp { get; init; } = "flame";

    public Colour Colour { get; init; } = "#ff6a18";

    /// <summary>The thickness at which the fire glows white.</summary>
    public float Thick { get; init; } = 5;

    public float Halo { get; init; } = 7;

    public float HaloPower { get; init; } = 0.7f;

    public float Unrest { get; init; } = 0.7f;

    /// <summary>Whether the fire is part of the cut-out that overlaps the card's frame.</summary>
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
                picture.Shine(at, (WideColour)Colour * halo);
                // On a transparent background the halo needs coverage too, or it would be invisible.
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
