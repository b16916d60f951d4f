namespace Tarvel;

/// <summary>The four corners of a target in a frame, in pixels.</summary>
public readonly record struct Outline(Vector2 TopLeft, Vector2 TopRight, Vector2 BottomRight, Vector2 BottomLeft)
{
    public Outline(in Homography homography, Vector2 targetSize)
        : this(
            homography.PerspectiveTransform(Vector2.Zero),
            homography.PerspectiveTransform(targetSize with { Y = 0 }),
            homography.PerspectiveTransform(targetSize),
            homography.PerspectiveTransform(targetSize with { X = 0 })
        ) { }

    /// <summary>Clockwise from the target's upper left corner.</summary>
    public Vector2[] Corners => [TopLeft, TopRight, BottomRight, BottomLeft];

    public Vector2 Centre => (TopLeft + TopRight + BottomRight + BottomLeft) / 4;

    /// <summary>In square pixels; negative for a mirrored outline.</summary>
    public float Area => Cross(BottomRight - TopLeft, BottomLeft - TopRight) / 2;

    /// <summary>Convex and not mirrored, as every view of a real rectangle is. False if a corner is not a number.</summary>
    public bool IsConvex =>
        IsRightOf(TopLeft, TopRight, BottomRight)
        && IsRightOf(TopRight, BottomRight, BottomLeft)
        && IsRightOf(BottomRight, BottomLeft, TopLeft)
        && IsRightOf(BottomLeft, TopLeft, TopRight);

    public bool Contains(Vector2 point) =>
        IsRightOf(TopLeft, TopRight, point)
        && IsRightOf(TopRight, BottomRight, point)
        && IsRightOf(BottomRight, BottomLeft, point)
        && IsRightOf(BottomLeft, TopLeft, point);

    /// <summary>Whether the centres are so close that both outlines are taken for one physical object.</summary>
    public bool IsAtSamePlace(in Outline other) => Vector2.Distance(Centre, other.Centre) < 0.3f * MathF.Sqrt(MathF.Abs(Area));

    private static bool IsRightOf(Vector2 from, Vector2 to, Vector2 point) => Cross(to - from, point - from) > 0;

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
