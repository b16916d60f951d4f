namespace Tarvel.Vision;

/// <summary>The visual words of a picture, each with its share of their total weight.</summary>
internal sealed class WordHistogram(Dictionary<int, float> shares)
{
    private readonly Dictionary<int, float> shares = shares;

    /// <summary>From 0 for no common word to 1 for the same words in the same shares.</summary>
    public float SimilarityTo(WordHistogram other) => shares.Sum(word => Math.Min(word.Value, other.shares.GetValueOrDefault(word.Key)));
}
