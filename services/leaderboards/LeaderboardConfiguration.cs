namespace Tarvel.Infrastructure;

/// <summary>The settings of each activity's <see cref="PersonalLeaderboard"/>.</summary>
public sealed class LeaderboardConfiguration : MonoSingleton<LeaderboardConfiguration>
{
    private readonly Dictionary<string, Configuration> configurations = [];

    public IEnumerable<string> GetOfflineLeaderboardActivities =>
        configurations.Where(static pair => pair.Value.supportsOfflineScores).Select(static pair => pair.Key);

    /// <summary>False for null, and for what a GeoIP lookup answers for proxies, satellites and whole continents.</summary>
    public static bool IsCountryCodeSupported(string? countryCode) => countryCode is not (null or "A1" or "A2" or "O1" or "AP" or "EU");

    /// <summary>Stores the defaults for an activity that has no settings yet.</summary>
    public Configuration GetConfiguration(string activity) => configurations.GetOrCreate(activity);

    public void SetConfiguration(string activity, Configuration configuration) => configurations[activity] = configuration;

    public sealed class Configuration
    {
        public bool supportsOfflineScores;
        public int maxPersonalStored = 1;
    }
}
