using System.Numerics;

/// <summary>The curve between two neighbouring points, in the world, with its tangents at both ends.</summary>
public readonly record struct SplineSegment(Vector3 p0, Vector3 p1, Vector3 m0, Vector3 m1, bool isStraight)
{
    /// <param name="u">From 0 at the start to 1 at the end.</param>
    public Vector3 At(float u)
    {
        if (isStraight)
            return Vector3.Lerp(p0, p1, u);
        var (square, cube) = (u * u, u * u * u);
        return p0 * (2 * cube - 3 * square + 1) + m0 * (cube - 2 * square + u) + p1 * (3 * square - 2 * cube) + m1 * (cube - square);
    }

    /// <summary>Returns the tangent at u. A straight segment keeps its start direction, because its end handle points backwards.</summary>
    public Vector3 TangentAt(float u) => isStraight ? m0 : SplineBase.CalcTangent(p0, p1, m0, m1, u);
}
