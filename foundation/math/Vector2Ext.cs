using System.Numerics;

namespace Tarvel;

/// <summary>Extensions for <see cref="Vector2"/>.</summary>
public static class Vector2Ext
{
    public static readonly Vector2 NaN = new(float.NaN);

    extension(Vector2 v)
    {
        public bool IsNaN() => float.IsNaN(v.X) || float.IsNaN(v.Y);

        public bool IsNearZero() => v.X.NearZero() && v.Y.NearZero();

        public bool ApproximatelyEquals(Vector2 other, float threshold) => Vector2.DistanceSquared(v, other) < threshold * threshold;

        /// <summary>Returns -1 for each negative component and 1 for the others.</summary>
        public Vector2 Sign() => new(v.X < 0 ? -1 : 1, v.Y < 0 ? -1 : 1);

        public Vector2 Clamp(Rect bounds) => Vector2.Clamp(v, new(bounds.XMin, bounds.YMin), new(bounds.XMax, bounds.YMax));

        public Vector2 Remap(float min, float max, float newMin, float newMax) =>
            new(v.X.Remap(min, max, newMin, newMax), v.Y.Remap(min, max, newMin, newMax));

        public Vector2 WithX(float x) => v with { X = x };

        public Vector2 WithY(float y) => v with { Y = y };

        public Vector2 Reciprocal() => Vector2.One / v;

        public float ReciprocalMagnitude() => 1 / v.Length();

        public Vector2 Clamp(float min, float max) => Vector2.Clamp(v, new Vector2(min), new Vector2(max));

        /// <summary>Maps each component from the range 0 to 1 to the new range, clamped.</summary>
        public Vector2 Remap(float newMin, float newMax) => v.Remap(0, 1, newMin, newMax);

        public float Sum() => v.X + v.Y;

        public float Product() => v.X * v.Y;
    }
}
