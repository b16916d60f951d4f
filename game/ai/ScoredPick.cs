using static AIController;

/// <summary>Picks from scored cards until the request is filled: the best first, and at random among equal scores.</summary>
internal sealed class ScoredPick(List<AICardScore> scores, RandomEntry random)
{
    private const float ScoreEpsilon = 0.01f;
    private const float Window = 5;

    private readonly List<AICardScore> picked = [];

    public bool LowestFirst { get; init; }

    /// <summary>Whether cards with nearly the best score can be picked too, weighted by score.</summary>
    public bool PicksNearBest { get; init; }

    /// <summary>
    /// Returns true to skip a card. It gets the card, the best remaining score, and the number of cards already picked from that
    /// player.
    /// </summary>
    public Func<AICardScore, float, int, bool>? ShouldSkip { get; init; }

    public IReadOnlyList<IReadOnlyDictionary<Element, int>>? Limits { get; init; }

    /// <summary>How much a card counts towards the requested amount.</summary>
    public Func<CardInPlay, int> Cost { get; init; } = static _ => 1;

    public List<AICardScore> Take(int amount)
    {
        AICardScore.OrderScoreList(scores, int.MaxValue, !LowestFirst);
        while (amount >= 1 && scores.Count > 0)
        {
            var best = scores[0].m_Score;
            var one = PicksNearBest ? DrawNearBest(best) : DrawAmongEquals(best);
            scores.Remove(one);
            if (ShouldSkip?.Invoke(one, best, picked.Count(other => other.m_PlayerID == one.m_PlayerID)) == true || !IsWithinLimits(one))
                continue;
            picked.Add(one);
            amount -= Cost(one.m_Card!);
        }
        return picked;
    }

    private AICardScore DrawAmongEquals(float best)
    {
        var equals = scores.FindAll(other => Math.Abs(other.m_Score - best) < ScoreEpsilon);
        return equals[random.Range(0, equals.Count - 1)];
    }

    private AICardScore DrawNearBest(float best)
    {
        foreach (var score in scores)
            score.m_Weight = Math.Max(0, Window - Math.Abs(best - score.m_Score));
        var near = scores.FindAll(static score => score.m_Weight > 0);
        var left = random.FloatValue() * near.Sum(static score => score.m_Weight);
        return near.Find(score => (left -= score.m_Weight) <= 0) ?? near[^1];
    }

    private bool IsWithinLimits(AICardScore one)
    {
        if (Limits is null)
            return true;
        foreach (var (element, limit) in Limits[one.m_PlayerID])
            if (
                one.m_Card!.Asset.ElementMatches(element)
                && picked.Count(other => other.m_PlayerID == one.m_PlayerID && other.m_Card!.Asset.ElementMatches(element)) >= limit
            )
                return false;
        return true;
    }
}
