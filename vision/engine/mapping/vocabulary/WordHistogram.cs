namespace Tarvel.Vision;

/// <summary>The visual words of a picture, each with its share of their total weight.</summary>
internal sealed class WordHistogram(Dictionary<int, float> shares)
{
    private readonly Dictionary<int, float> shares = shares;

    /// <summary>Returns the histogram intersection: 0 for no common word, 1 for identical histograms.</summary>
    public float SimilarityTo(WordHistogram other) => shares.Sum(word => Math.Min(word.Value, other.shares.GetValueOrDefault(word.Key)));
}
