using Microsoft.Data.Sqlite;

namespace Tarvel.Infrastructure;

/// <summary>The <see cref="LeaderboardService"/> of a server without a backend. Every regional board is the global one.</summary>
public sealed class MockLeaderboardService : MockServiceConnection, LeaderboardService
{
    public const string LEADERBOARD_TABLE_GLOBAL = "LeaderboardGlobal";

    private static readonly Logger logger = Logging.GetLogger(typeof(MockLeaderboardService));

    private readonly RateLimiter databaseErrorLines = new(burst: 1, refillSeconds: 60);

    /// <summary>Makes windows and <see cref="GetGlobalRanks"/> fail, to try out the screens.</summary>
    public bool readRequestsWillFail { get; set; }

    /// <summary>Opened again by the next request if that failed, on a full disk for example.</summary>
    private LeaderboardStore Store => field ??= new LeaderboardStore();

    public void UpdateScores(ProfileId profileId, string? countryCode, IEnumerable<KeyValuePair<string, LeaderboardEntry>> scores)
    {
        try
        {
            Store.Update(profileId.entryId!, scores);
        }
        catch (SqliteException exception)
        {
            // On a full disk, every player's update fails after each match.
            if (databaseErrorLines.TryTake())
                logger.LogError($"Scores cannot be written: {exception.Message}");
        }
    }

    public void GetGlobalRanks(
        IEnumerable<ProfileId> profileIds,
        string activity,
        Action<bool, Dictionary<ProfileId, LeaderboardEntryWithRank?>> onGotRanks
    )
    {
        var ranks = new Dictionary<ProfileId, LeaderboardEntryWithRank?>();
        foreach (var profileId in readRequestsWillFail ? [] : profileIds)
        {
            if (Store.GetRank(activity, profileId.entryId!) is { } rank)
                ranks[profileId] = rank;
        }
        onGotRanks(!readRequestsWillFail, ranks);
    }

    public void GetGlobalAndRegionalRank(
        ProfileId profileId,
        string? countryCode,
        string activity,
        Action<LeaderboardEntryWithRank?> onGotRank
    ) => onGotRank(Store.GetRank(activity, profileId.entryId!));

    public void GetGlobalProfileCenteredWindow(
        ProfileId profileId,
        string activity,
        int windowSize,
        Action<LeaderboardWindow> onGotWindow
    ) => onGotWindow(readRequestsWillFail ? new(succeeded: false) : Store.GetCentredWindow(activity, profileId.entryId!, windowSize));

    public void GetGlobalWindow(string activity, int offset, int windowSize, Action<LeaderboardWindow> onGotWindow) =>
        onGotWindow(readRequestsWillFail ? new(succeeded: false) : Store.GetWindow(activity, offset, windowSize));

    public void GetRegionalProfileCenteredWindow(
        ProfileId profileId,
        string activity,
        string? countryCode,
        int windowSize,
        Action<LeaderboardWindow> onGotWindow
    ) => GetGlobalProfileCenteredWindow(profileId, activity, windowSize, onGotWindow);

    public void GetRegionalWindow(
        string activity,
        string? countryCode,
        int offset,
        int windowSize,
        Action<LeaderboardWindow> onGotWindow
    ) => GetGlobalWindow(activity, offset, windowSize, onGotWindow);

    protected override void OnCreated() => _ = Store;
}
