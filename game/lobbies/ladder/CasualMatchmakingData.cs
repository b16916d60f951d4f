using Tarvel.Infrastructure;

/// <summary>A player's recent casual results. They decide whom the player meets, and how likely that is an AI.</summary>
public sealed class CasualMatchmakingData
{
    private const int HistoryLength = 10;
    private const float WinSampleGain = 0.375f;
    private const float LossSampleFactor = 0.625f;

    // Both lists are ordered oldest first, and have a fixed length.
    private readonly List<float> casualRatingEntries = [0.05f, 0.10f, 0.15f, 0.20f, 0.25f, 0.30f, 0.35f, 0.40f, 0.45f, 0.50f];
    private readonly List<MatchFlags> recentMatches =
    [
        .. Enumerable.Repeat(MatchFlags.LostPvP, HistoryLength / 2),
        .. Enumerable.Repeat(MatchFlags.WonPvP, HistoryLength / 2),
    ];

    private List<ProfileId> lastOpponents = [];

    [Flags]
    public enum MatchFlags
    {
        None = 0,
        Won = 1,
        Lost = 2,
        PvP = 4,
        AI = 8,
        WonPvP = Won | PvP,
        WonAI = Won | AI,
        LostPvP = Lost | PvP,
        LostAI = Lost | AI,
    }

    /// <summary>Drawn once for each player. It sets their experience per action in casual matches.</summary>
    public enum AIWinRateSegment
    {
        High,
        Medium,
        Low,
    }

    public AIWinRateSegment WinRateSegment { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float CasualRating => casualRatingEntries.Average();

    /// <summary>From 0 to 1, against people and AIs.</summary>
    public float WinRate => (float)recentMatches.Count(static match => match.HasFlag(MatchFlags.Won)) / recentMatches.Count;

    /// <summary>The opponents of the last casual match against people.</summary>
    public IEnumerable<ProfileId> LastOpponents => lastOpponents;

    public float WinRateThresholdForMinAIChance => 0.6f;

    public float WinRateThresholdForMaxAIChance => 0.1f;

    public bool WasLastMatchAIWin => LastXMatchesMatch(MatchFlags.WonAI, numMatches: 1);

    /// <summary>Returns whether each of the newest results has all of the flags.</summary>
    public bool LastXMatchesMatch(MatchFlags flags, int numMatches) =>
        recentMatches.TakeLast(numMatches).All(match => match.HasFlag(flags));

    /// <summary>Records a result. One against an AI changes only the win rate.</summary>
    public void AddResult(MatchFlags flags, IEnumerable<ProfileId> opponents, float opponentRating)
    {
        ReplaceOldest(recentMatches, flags);
        if (!flags.HasFlag(MatchFlags.PvP))
            return;

        lastOpponents = [.. opponents];
        var rating = CasualRating;
        var sample = flags.HasFlag(MatchFlags.Won)
            ? Math.Max(rating, rating + WinSampleGain * (1 - opponentRating))
            : Math.Min(rating, LossSampleFactor * opponentRating);
        ReplaceOldest(casualRatingEntries, sample);
    }

    /// <param name="reader">Null for a new player.</param>
    public void ReadJson(SimpleJsonReader? reader)
    {
        if (reader is null)
        {
            WinRateSegment = (AIWinRateSegment)World.Current.Random.Next(Enum.GetValues<AIWinRateSegment>().Length);
            return;
        }
        reader.GetPropertyAsCollection("lastOpponents", lastOpponents);
        WinRateSegment = reader.GetProperty<AIWinRateSegment>("winRateSegment");
        ReadHistory(reader, "casualRatings", casualRatingEntries);
        ReadHistory(reader, "recentMatches", recentMatches);
    }

    public void WriteJson(SimpleJsonWriter writer)
    {
        writer.AddProperty("lastOpponents", lastOpponents);
        writer.AddProperty("winRateSegment", WinRateSegment);
        writer.AddProperty("casualRatings", casualRatingEntries);
        writer.AddProperty("recentMatches", recentMatches);
    }

    private static void ReplaceOldest<T>(List<T> history, T newest)
    {
        history.RemoveAt(0);
        history.Add(newest);
    }

    /// <summary>An empty history has no mean, so a new player's history stays in its place.</summary>
    private static void ReadHistory<T>(SimpleJsonReader reader, string name, List<T> history)
    {
        var stored = new List<T>();
        reader.GetPropertyAsCollection(name, stored);
        if (stored.Count == 0)
            return;
        history.Clear();
        history.AddRange(stored);
    }
}
