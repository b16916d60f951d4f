/// <summary>Decides whether a process's memory is flat after its third match.</summary>
public sealed class MemoryTrend
{
    /// <summary>The fewest matches for which the early and the late figures have none in common.</summary>
    public const int MinMatches = FirstCountedMatch - 1 + 2 * MatchesPerMedian;

    private const int FirstCountedMatch = 3;

    /// <summary>Single figures vary by 2 % with the awards and the menu's hero, so medians are compared.</summary>
    private const int MatchesPerMedian = 5;

    /// <summary>Optimised code and the six decks that practice matches win add up to 3 %.</summary>
    private const double MaxGrowthShare = 0.04;

    private readonly List<double> megabytes = [];

    public bool IsFlat => Late <= Early * (1 + MaxGrowthShare);

    private double Early => Median(megabytes.Skip(FirstCountedMatch - 1).Take(MatchesPerMedian));

    private double Late => Median(megabytes.TakeLast(MatchesPerMedian));

    /// <summary>Records the size of the process after the next match, and returns a line that reports it.</summary>
    public string Add(long bytes)
    {
        megabytes.Add(bytes / 1e6);
        return $"match {megabytes.Count}: {megabytes[^1]:F0} MB";
    }

    public override string ToString() =>
        $"{Early:F0} MB from match {FirstCountedMatch} on and {Late:F0} MB at the end: {Late / Early - 1:P1} more, where {MaxGrowthShare:P0} are allowed";

    private static double Median(IEnumerable<double> figures) => figures.Order().ElementAt(MatchesPerMedian / 2);
}
