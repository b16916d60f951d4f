using System.Numerics;

namespace Tarvel;

public static class QuaternionUtil
{
    /// <summary>Returns the rotation from the first orientation to the second.</summary>
    public static Quaternion Diff(Quaternion Q1, Quaternion Q2) => Quaternion.Inverse(Q1) * Q2;

    public static bool IsZeroLength(Quaternion Q) => Q.LengthSquared() < 0.001f;
}
