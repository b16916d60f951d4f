/*
 * Hands its centre, radius and leaf length to Ornaments.Laurel with a fixed gilt body, so place
 * and size vary but the finish does not.
 */
namespace Art;

/// <summary>Two gilt laurel branches around a centre.</summary>
public sealed record Wreath : Layer
{
    public float X { get; init; }

    public float Y { get; init; }

    public float Radius { get; init; }

    public float LeafLength { get; init; }

    public override void Draw(Picture picture) => Ornaments.Laurel(picture, X, Y, Radius, LeafLength, Carving.Gilt);
}
