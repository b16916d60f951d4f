namespace Art;

/// <summary>Foreground silhouettes, dark and out of focus.</summary>
public sealed record Near : Layer
{
    public IReadOnlyList<Shape> Shapes { get; init; } = [];

    public Colour Colour { get; init; }

    public float Blur { get; init; } = 1.6f;

    public float Rim { get; init; } = 0.25f;

    public override void Draw(Picture picture)
    {
        var light = picture.Light;
        var cover = picture.Stencil(Shapes).Blurred(Blur * picture.Unit);
        var soft = cover.Blurred(1.5f * picture.Unit);
        soft.ExtendEdges();
        cover.ForEach(
            (at, u, v) =>
            {
                var amount = cover.Read(at);
                if (!Any(amount > 0.004f))
                    return;
                Wide dx = light.X - u,
                    dy = light.Y - v,
                    far = Hypot(dx, dy) + 1f;
                var edge =
                    Clamp(
                        ((soft.Read(at - 1) - soft.Read(at + 1)) * dx + (soft.Read(at - soft.Stride) - soft.Read(at + soft.Stride)) * dy)
                            / far
                            * (picture.Unit * 4)
                    ) * Rim;
                picture.Cover(at, (WideColour)Colour + (WideColour)light.Colour * edge, amount * 0.96f);
            }
        );
    }
}
