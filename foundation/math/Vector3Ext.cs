using System.Numerics;

namespace Tarvel;

/// <summary>Extensions for <see cref="Vector3"/>. Angles are in degrees, and y is up.</summary>
public static class Vector3Ext
{
    private const float ToDegrees = 180 / MathF.PI;

    public static readonly Vector3 NaN = new(float.NaN);

    extension(Vector3 v)
    {
        public bool IsNaN() => float.IsNaN(v.X) || float.IsNaN(v.Y) || float.IsNaN(v.Z);

        public bool IsNearZero() => v.X.NearZero() && v.Y.NearZero() && v.Z.NearZero();

        public bool ApproximatelyEquals(Vector3 other, float threshold) => Vector3.DistanceSquared(v, other) < threshold * threshold;

        public Vector3 WithY(float y) => v with { Y = y };

        public Vector3 Abs() => Vector3.Abs(v);

        /// <summary>Returns -1 for each negative component and 1 for the others.</summary>
        public Vector3 Sign() => new(v.X < 0 ? -1 : 1, v.Y < 0 ? -1 : 1, v.Z < 0 ? -1 : 1);

        public Vector3 Remap(float min, float max, float newMin, float newMax) =>
            new(v.X.Remap(min, max, newMin, newMax), v.Y.Remap(min, max, newMin, newMax), v.Z.Remap(min, max, newMin, newMax));

        public Vector3 ConstrainSignedAngle() => new(v.X.ConstrainSignedAngle(), v.Y.ConstrainSignedAngle(), v.Z.ConstrainSignedAngle());

        public Vector3 WithX(float x) => v with { X = x };

        public Vector3 WithZ(float z) => v with { Z = z };

        public Vector3 Reciprocal() => Vector3.One / v;

        public float ReciprocalMagnitude() => 1 / v.Length();

        public Vector3 Clamp(float min, float max) => Vector3.Clamp(v, new Vector3(min), new Vector3(max));

        /// <summary>Maps each component from the range 0 to 1 to the new range, clamped.</summary>
        public Vector3 Remap(float newMin, float newMax) => v.Remap(0, 1, newMin, newMax);

        public float Sum() => v.X + v.Y + v.Z;

        public float Product() => v.X * v.Y * v.Z;

        public float MagnitudeXZ() => MathF.Sqrt(v.SqrMagnitudeXZ());

        public float SqrMagnitudeXZ() => v.X * v.X + v.Z * v.Z;

        public float SqrMagnitudeXY() => v.X * v.X + v.Y * v.Y;

        public bool EqualsXZ(Vector3 other) => v.X == other.X && v.Z == other.Z;

        public Vector2 ToVector2() => new(v.X, v.Y);

        public Vector3 RotateAround(Vector3 origin, Quaternion rotation) => origin + Vector3.Transform(v - origin, rotation);

        /// <summary>The rotation that looks along this direction without rolling.</summary>
        public Quaternion AlignToDir() => Quaternion.FromEuler(MathF.Atan2(-v.Y, v.MagnitudeXZ()) * ToDegrees, v.GetYAngle(), 0);

        /// <summary>The angles about x and y of this direction.</summary>
        public Vector2 GetXYAngles() => new(-MathF.Asin(v.Y / v.Length()) * ToDegrees, v.GetYAngle());

        /// <summary>The heading: 0 along z, 90 along x.</summary>
        public float GetYAngle() => MathF.Atan2(v.X, v.Z) * ToDegrees;
    }
}
