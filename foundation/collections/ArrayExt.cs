using System.Diagnostics.CodeAnalysis;

namespace Tarvel;

public static class ArrayExt
{
    /// <summary>
    /// Returns a copy of a range. For the whole array it returns the array itself, unless <paramref name="alwaysCopy"/> is set.
    /// </summary>
    public static T[] SubArray<T>(this T[] array, int offset, int length, bool alwaysCopy)
    {
        if (length == 0)
            return [];
        var isWhole = offset == 0 && length == array.Length;
        return isWhole && !alwaysCopy ? array : array.AsSpan(offset, length).ToArray();
    }

    public static bool IsSetAndNonEmpty<T>([NotNullWhen(true)] this T[]? array) => array is { Length: > 0 };

    public static int LengthOrZero<T>(this T[]? array) => array?.Length ?? 0;
}
