namespace Tarvel.Vision;

internal static class Statistics
{
    /// <summary>Returns the middle value, or the upper of the two in the middle. 0 if there are no values.</summary>
    public static float Median(this IEnumerable<float> values)
    {
        float[] sorted = [.. values.Order()];
        return sorted.Length > 0 ? sorted[sorted.Length / 2] : 0;
    }
}
