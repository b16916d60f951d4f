using Tarvel.Infrastructure;

/// <summary>One line of a leaderboard, as it is shown.</summary>
/// <param name="Position">On the whole board, counted from 0.</param>
/// <param name="ColourRank">The position of the first entry with the same score. Tied entries share its medal.</param>
/// <param name="FollowsGap">Whether it begins a later window, so that ranks are left out before it.</param>
public sealed record LeaderboardRow(LeaderboardEntryWithName Entry, int Position, int ColourRank, bool FollowsGap)
{
    public string RankText => ColourRank == Position ? $"{Position + 1}" : "=";

    /// <summary>The fraction of a score only breaks ties.</summary>
    public string ScoreText => $"{(int)Entry.LeaderboardEntry.Score}";

    public static List<LeaderboardRow> FromWindows(IEnumerable<LeaderboardWindow> windows)
    {
        List<LeaderboardRow> rows = [];
        foreach (var window in windows)
        {
            foreach (var (index, entry) in window.leaderboardEntries.Index())
            {
                var position = window.RankOffset + index;
                var previous = rows.LastOrDefault();
                var isTied = previous?.Entry.LeaderboardEntry.Score == entry.LeaderboardEntry.Score;
                rows.Add(new(entry, position, isTied ? previous!.ColourRank : position, FollowsGap: index == 0 && previous is not null));
            }
        }
        return rows;
    }
}
