namespace Tarvel.Vision;

internal static class Statistics
{
    /// <summary>Returns the middle value, or the upper of the two in the middle. 0 if there are no values.</summary>
    public static float Median(this IEnumerable<float> values) => SortAndTakeMiddle(values.ToArray());

    /// <summary>The same without an allocation. The values must be few enough for the stack.</summary>
    public static float Median(ReadOnlySpan<float> values)
    {
        Span<float> copy = stackalloc float[values.Length];
        values.CopyTo(copy);
        return SortAndTakeMiddle(copy);
    }

    private static float SortAndTakeMiddle(Span<float> values)
    {
        values.Sort();
        return values.IsEmpty ? 0 : values[values.Length / 2];
    }
}
