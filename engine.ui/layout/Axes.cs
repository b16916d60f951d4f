using System.Numerics;

namespace Engine.UI;

internal static class Axes
{
    public const int X = 0;
    public const int Y = 1;

    /// <summary>A copy with one coordinate replaced, for code that treats both axes alike.</summary>
    public static Vector2 With(this Vector2 vector, int axis, float value) =>
        axis == X ? vector with { X = value } : vector with { Y = value };
}
