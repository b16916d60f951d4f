namespace Tarvel.Infrastructure;

/// <summary>
/// Keeps each player's latest score in each activity, and ranks them. Every read calls back exactly once: after a failure with null,
/// false or a window that has not <see cref="LeaderboardWindow.Succeeded"/>.
/// </summary>
public interface LeaderboardService : ServiceConnection
{
    /// <summary>Replaces the player's scores, even by lower ones. Nothing reports a failure.</summary>
    /// <param name="countryCode">Null keeps them off the regional boards.</param>
    void UpdateScores(ProfileId profileId, string? countryCode, IEnumerable<KeyValuePair<string, LeaderboardEntry>> scores);

    /// <summary>Answers null if the player has no score.</summary>
    void GetGlobalRank(ProfileId profileId, string activity, Action<LeaderboardEntryWithRank?> onGotRank) =>
        GetGlobalAndRegionalRank(profileId, countryCode: null, activity, onGotRank);

    /// <summary>Players without a score are missing from the answer, or are null in it.</summary>
    void GetGlobalRanks(
        IEnumerable<ProfileId> profileIds,
        string activity,
        Action<bool, Dictionary<ProfileId, LeaderboardEntryWithRank?>> onGotRanks
    );

    /// <summary>Does not pass the country on. Use <see cref="GetGlobalAndRegionalRank"/> for a regional rank.</summary>
    void GetRegionalRank(ProfileId profileId, string? countryCode, string activity, Action<LeaderboardEntryWithRank?> onGotRank) =>
        GetGlobalRank(profileId, activity, onGotRank);

    /// <summary>Answers null if the player has no score.</summary>
    void GetGlobalAndRegionalRank(ProfileId profileId, string? countryCode, string activity, Action<LeaderboardEntryWithRank?> onGotRank);

    /// <summary>Answers with an empty window if the player has no score.</summary>
    void GetGlobalProfileCenteredWindow(ProfileId profileId, string activity, int windowSize, Action<LeaderboardWindow> onGotWindow);

    void GetGlobalWindow(string activity, int offset, int windowSize, Action<LeaderboardWindow> onGotWindow);

    /// <inheritdoc cref="GetGlobalProfileCenteredWindow"/>
    void GetRegionalProfileCenteredWindow(
        ProfileId profileId,
        string activity,
        string? countryCode,
        int windowSize,
        Action<LeaderboardWindow> onGotWindow
    );

    void GetRegionalWindow(string activity, string? countryCode, int offset, int windowSize, Action<LeaderboardWindow> onGotWindow);
}

public sealed partial class NetworkServices
{
    public LeaderboardService? LeaderboardService => GetService<LeaderboardService>();
}
