namespace Art;

/// <summary>The single light source of an image.</summary>
public sealed record Light
{
    public float X { get; init; }

    public float Y { get; init; } = 94;

    public float Radius { get; init; } = 40;

    public Colour Colour { get; init; } = Colour.White;

    public float Power { get; init; } = 0.6f;

    public Disc Disc { get; init; }
}
