using System.Numerics;

namespace Engine;

public static class Vectors
{
    private const float ShortestDirection = 0.00001f;

    extension(Vector2 vector)
    {
        /// <summary>
        /// Returns the vector at length 1, or zero for a zero vector, where <see cref="Vector2.Normalize"/> would give NaN.
        /// </summary>
        public Vector2 Normalised() => vector.Length() is var length && length > ShortestDirection ? vector / length : Vector2.Zero;
    }

    extension(Vector3 vector)
    {
        /// <inheritdoc cref="Normalised(Vector2)"/>
        public Vector3 Normalised() => vector.Length() is var length && length > ShortestDirection ? vector / length : Vector3.Zero;
    }
}
