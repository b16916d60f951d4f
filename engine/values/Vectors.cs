using System.Numerics;

namespace Engine;

public static class Vectors
{
    private const float ShortestDirection = 0.00001f;

    extension(Vector2 vector)
    {
        /// <summary>The direction at length 1, or zero where there is none. The library's own gives NaN there, which spreads.</summary>
        public Vector2 Normalised() => vector.Length() is var length && length > ShortestDirection ? vector / length : Vector2.Zero;
    }

    extension(Vector3 vector)
    {
        /// <inheritdoc cref="Normalised(Vector2)"/>
        public Vector3 Normalised() => vector.Length() is var length && length > ShortestDirection ? vector / length : Vector3.Zero;
    }
}
