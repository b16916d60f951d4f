using System.Numerics;

/// <summary>The cubic curve that leaves one point with a velocity at time 0, and reaches another with a velocity at time 1.</summary>
public readonly record struct HermiteCurve(Vector3 FromPos, Vector3 FromVel, Vector3 ToPos, Vector3 ToVel)
{
    /// <summary>Beyond 0 and 1 the polynomial simply goes on.</summary>
    public Vector3 At(float time)
    {
        var distance = ToPos - FromPos;
        var cubic = ToVel + FromVel - 2 * distance;
        var square = distance - cubic - FromVel;
        return ((cubic * time + square) * time + FromVel) * time + FromPos;
    }
}
