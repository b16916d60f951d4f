/// <summary>Serves the leaderboards. Unlike the mock, it also keeps a board for each country.</summary>
public sealed class LeaderboardBackend() : BackendService(NetworkServiceType.LEADERBOARD)
{
    private const int Version = NetworkLeaderboardService.Version;

    private LeaderboardStore store = null!;

    public override bool UsesMock => false;

    protected override void MapMethods()
    {
        store = new LeaderboardStore();
        Notification("updateScores", Version, UpdateScores);
        Request(
            "getRank",
            Version,
            (string profileId, string activity, string? countryCode) => GetRank(profileId, activity, countryCode) ?? []
        );
        Request("getRanks", Version, GetRanks);
        Request(
            "getOffsetWindow",
            Version,
            (string activity, string? countryCode, int offset, int windowSize) =>
                ToJson(store.GetWindow(GetBoard(activity, countryCode), offset, windowSize))
        );
        Request(
            "getProfileCenteredWindow",
            Version,
            (string profileId, string activity, string? countryCode, int windowSize) =>
                ToJson(store.GetCentredWindow(GetBoard(activity, countryCode), profileId, windowSize))
        );
    }

    private static string GetBoard(string activity, string? countryCode) => $"{countryCode ?? "global"}/{activity}";

    private static JObject ToJson(LeaderboardWindow window) =>
        new() { ["offset"] = window.RankOffset, ["entries"] = new JArray(window.leaderboardEntries.Select(ToJson)) };

    private static JObject ToJson(LeaderboardEntryWithName entry)
    {
        var json = entry.LeaderboardEntry.ToJson();
        json["profileId"] = entry.ProfileId;
        return json;
    }

    private static JObject ToStanding(LeaderboardEntryWithRank rank) =>
        new() { ["rank"] = rank.GlobalRank, ["total"] = rank.TotalGlobalScores };

    private void UpdateScores(string profileId, string? countryCode, JArray scores)
    {
        var entriesByBoard = new Dictionary<string, LeaderboardEntry>();
        foreach (var score in scores)
        {
            var activity = (string)score["activity"]!;
            var entry = new LeaderboardEntry().FromJson(score);
            entriesByBoard[GetBoard(activity, countryCode: null)] = entry;
            if (countryCode is not null)
                entriesByBoard[GetBoard(activity, countryCode)] = entry;
        }
        store.Update(profileId, entriesByBoard);
    }

    private JObject? GetRank(string profileId, string activity, string? countryCode)
    {
        if (store.GetRank(GetBoard(activity, countryCode: null), profileId) is not { } global)
            return null;
        var json = global.LeaderboardEntry.ToJson();
        json["global"] = ToStanding(global);
        if (countryCode is not null && store.GetRank(GetBoard(activity, countryCode), profileId) is { } regional)
            json[countryCode] = ToStanding(regional);
        return json;
    }

    private JObject GetRanks(string activity, string[] profileIds)
    {
        var ranks = new JObject();
        foreach (var profileId in profileIds)
        {
            if (GetRank(profileId, activity, countryCode: null) is { } rank)
                ranks[profileId] = rank;
        }
        return ranks;
    }
}
