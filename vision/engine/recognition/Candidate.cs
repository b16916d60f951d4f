namespace Tarvel.Vision;

/// <summary>The matches of one target that agree best on one place, size and rotation in the frame.</summary>
/// <param name="VoteCount">All matches of the target, those that disagree included.</param>
internal sealed record Candidate(RecognitionTarget Target, FeatureMatch[] Matches, int VoteCount, float Weight)
{
    private const int MinMatches = 5;
    private const int MaxSeeds = 24;
    private const float MaxAngleDifference = 0.6f;
    private const float MaxScaleRatio = 1.7f;

    /// <summary>How far a match may miss the place that the seed predicts, as a share of their distance. Tilt needs this much.</summary>
    private const float MaxDrift = 0.45f;
    private const float SlackPixels = 8;

    /// <summary>Null if too few of the votes agree.</summary>
    /// <param name="votes">Matches of one target.</param>
    public static Candidate? From(IReadOnlyList<FeatureMatch> votes)
    {
        if (votes.Count < MinMatches)
            return null;
        Candidate? best = null;
        foreach (var seed in votes.OrderByDescending(static vote => vote.Weight).Take(MaxSeeds))
        {
            var agreeing = FindAgreeing(seed, votes);
            var weight = agreeing.Sum(static match => match.Weight);
            if (agreeing.Count >= MinMatches && weight > (best?.Weight ?? 0))
                best = new Candidate(seed.Target, [.. agreeing], votes.Count, weight);
        }
        return best;
    }

    // One match gives a rotation and a scale, and so predicts where every other key point of the target lies.
    private static List<FeatureMatch> FindAgreeing(FeatureMatch seed, IReadOnlyList<FeatureMatch> votes)
    {
        var prediction = Matrix3x2.CreateRotation(AngleOf(seed)) * Matrix3x2.CreateScale(ScaleOf(seed));
        var agreeing = new List<FeatureMatch>();
        foreach (var vote in votes)
        {
            var angleDifference = MathF.Abs(MathF.IEEERemainder(AngleOf(vote) - AngleOf(seed), MathF.Tau));
            var scaleRatio = ScaleOf(vote) / ScaleOf(seed);
            if (angleDifference > MaxAngleDifference || scaleRatio is > MaxScaleRatio or < 1 / MaxScaleRatio)
                continue;
            var predicted = Vector2.Transform(vote.InTarget.Position - seed.InTarget.Position, prediction);
            var actual = vote.InFrame.Position - seed.InFrame.Position;
            if (Vector2.Distance(predicted, actual) <= MaxDrift * predicted.Length() + SlackPixels)
                agreeing.Add(vote);
        }
        return agreeing;
    }

    private static float AngleOf(FeatureMatch match) => match.InFrame.Angle - match.InTarget.Angle;

    private static float ScaleOf(FeatureMatch match) => match.InFrame.Size / match.InTarget.Size;
}
