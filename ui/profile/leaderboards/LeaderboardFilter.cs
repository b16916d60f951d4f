/// <summary>Whose scores a leaderboard lists.</summary>
public enum LeaderboardFilter
{
    Global,
    Regional,
    Social,
}
