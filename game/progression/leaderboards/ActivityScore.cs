using Newtonsoft.Json.Linq;

/// <summary>A player's score on one leaderboard, before it is submitted.</summary>
/// <param name="Activity">One of the <see cref="LeaderboardActivities"/>.</param>
public readonly record struct ActivityScore(string Activity, double Score, JObject? Context = null)
{
    /// <summary>2^-31, so that no amount of experience adds up to a level.</summary>
    private const double ScorePerXP = 1.0 / (1L << 31);

    /// <summary>Creates a score whose whole part is a level. The experience breaks ties.</summary>
    public static ActivityScore ForLevel(string activity, int level, int xp) => new(activity, level + (xp * ScorePerXP));
}
