namespace Tarvel;

/// <summary>
/// Maps the pixels of a target to the pixels of a camera frame; all zeros means that there is none. In both pictures
/// (0, 0) is the upper left corner of the first pixel, and y grows downwards.
/// </summary>
public readonly partial record struct Homography(
    double h00,
    double h01,
    double h02,
    double h10,
    double h11,
    double h12,
    double h20,
    double h21,
    double h22
)
{
    public static Homography Identity => Scaling(Vector2.One);

    public static Homography Scaling(Vector2 scale) => new(scale.X, 0, 0, 0, scale.Y, 0, 0, 0, 1);

    public static Homography Translation(Vector2 offset) => new(1, 0, offset.X, 0, 1, offset.Y, 0, 0, 1);

    /// <summary>The mapping that applies <paramref name="b"/> first, then <paramref name="a"/>.</summary>
    public static Homography operator *(Homography a, Homography b) =>
        new(
            a.h00 * b.h00 + a.h01 * b.h10 + a.h02 * b.h20,
            a.h00 * b.h01 + a.h01 * b.h11 + a.h02 * b.h21,
            a.h00 * b.h02 + a.h01 * b.h12 + a.h02 * b.h22,
            a.h10 * b.h00 + a.h11 * b.h10 + a.h12 * b.h20,
            a.h10 * b.h01 + a.h11 * b.h11 + a.h12 * b.h21,
            a.h10 * b.h02 + a.h11 * b.h12 + a.h12 * b.h22,
            a.h20 * b.h00 + a.h21 * b.h10 + a.h22 * b.h20,
            a.h20 * b.h01 + a.h21 * b.h11 + a.h22 * b.h21,
            a.h20 * b.h02 + a.h21 * b.h12 + a.h22 * b.h22
        );

    public bool IsValid() => this != default;

    /// <summary>The frame pixel of a target pixel; (0, 0) for a point that lies at infinity.</summary>
    public Vector2 PerspectiveTransform(Vector2 pointIn)
    {
        var w = (float)(h20 * pointIn.X + h21 * pointIn.Y + h22);
        if (w == 0)
            return Vector2.Zero;
        var x = (float)(h00 * pointIn.X + h01 * pointIn.Y + h02);
        var y = (float)(h10 * pointIn.X + h11 * pointIn.Y + h12);
        return new Vector2(x / w, y / w);
    }
}
