using Tarvel.Infrastructure;
using static LeaderboardActivities;

/// <summary>Lists the leaderboards and fetches them.</summary>
public static class LeaderboardViewer
{
    public static List<LeaderboardActivity> GetLeaderboards() =>
        [
            new(TotalOrderLevel, "Total Level"),
            .. OrderXPDictionary.qualifyingOrders.Select(static order => new LeaderboardActivity(
                OrderLevel(order),
                $"{order} Level",
                order
            )),
            new(TotalCardLevel, "Total Card\u00A0Level"),
            new(MostScannedCard, "Most Scanned Booster\u00A0Card"),
            new(MostScannedCollection, "Most Scanned Booster\u00A0Collection"),
            new(MostTributePoints, "Most Booster\u00A0Points"),
        ];

    /// <summary>Calls back once. A failure, also while offline, is a single window that did not succeed.</summary>
    public static void LeaderboardRPC(string activity, LeaderboardFilter filter, Action<LeaderboardWindow[]> handleReplyAction)
    {
        if (!Enum.IsDefined(filter))
            throw new InvalidOperationException($"Unknown leaderboard filter {filter}");

        if (LocalPlayer.User is not { } user)
            handleReplyAction([new LeaderboardWindow(succeeded: false)]);
        else if (filter == LeaderboardFilter.Social)
            user.GetFriendLeaderboard(activity, window => handleReplyAction([window]));
        else
            user.GetTopAndCentredLeaderboardWindows(activity, regional: filter == LeaderboardFilter.Regional, handleReplyAction);
    }
}
