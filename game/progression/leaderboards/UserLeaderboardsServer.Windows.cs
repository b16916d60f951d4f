using System.Diagnostics.CodeAnalysis;
using Tarvel.Infrastructure;

/// <content>Answering the client's requests for leaderboards.</content>
public sealed partial class UserLeaderboardsServer
{
    private const int TopSize = 20;
    private const int NeighbourCount = 10;
    private const int CentredSize = NeighbourCount + 1 + NeighbourCount;

    /// <summary>Enough for the top and for a centred window that touches it.</summary>
    private const int RequestedTopSize = TopSize + CentredSize;

    private const int MaxAttempts = 5;
    private const int MaxActivityLength = 100;

    /// <summary>A request costs the server far more than its sender. The burst lets a player look through every board.</summary>
    private readonly RateLimiter requestLimiter = new(burst: 40, refillSeconds: 0.25);

    [AutoWired]
    private readonly FriendListServer friendList = null!;

    private static LeaderboardWindow FailedWindow => new(succeeded: false);

    private ProfileId ProfileId => sessionComponent.profileId;

    [NetworkRPC]
    public void GetFriendLeaderboard(string activity, Action<LeaderboardWindow> onGotWindow)
    {
        if (!TryAdmitRequest(activity, out var service))
        {
            onGotWindow(FailedWindow);
            return;
        }

        var names = new OrderedDictionary<ProfileId, DisplayName?> { [ProfileId] = userServer.DisplayName };
        foreach (var friend in friendList.AllFriends)
            names.TryAdd(GetProfileId(friend.Id), friend.DisplayName);
        service.GetGlobalRanks(names.Keys, activity, (success, ranks) => onGotWindow(success ? CreateWindow(ranks) : FailedWindow));

        LeaderboardWindow CreateWindow(Dictionary<ProfileId, LeaderboardEntryWithRank?> ranks)
        {
            var entries = names
                .Keys.Where(id => ranks.GetValueOrDefault(id) is not null)
                .Select(id => new LeaderboardEntryWithName(id.entryId, ranks[id]!.LeaderboardEntry, names[id]))
                .OrderByDescending(static entry => entry.LeaderboardEntry.Score)
                .ToList();
            ReadyLeaderboardEntriesForClient(entries);
            return new LeaderboardWindow(rankOffset: 0, entries);
        }
    }

    [NetworkRPC]
    public void GetTopAndCentredLeaderboardWindows(string activity, bool regional, Action<LeaderboardWindow[]> onGotWindows)
    {
        if (!TryAdmitRequest(activity, out var service))
        {
            onGotWindows([FailedWindow]);
            return;
        }
        var attempts = 0;
        RequestWindows();

        void RequestWindows()
        {
            if (++attempts > MaxAttempts)
            {
                Logger.LogError("Ran out of attempts - if this happens more than very very rarely, it suggests a bug");
                onGotWindows([FailedWindow]);
                return;
            }

            // The two answers can come in either order. The top stays null if it was enough for the reply.
            LeaderboardWindow? top = null;
            LeaderboardWindow? centred = null;
            if (regional)
            {
                service.GetRegionalWindow(activity, userServer.HomeCountry, offset: 0, RequestedTopSize, HandleTop);
                service.GetRegionalProfileCenteredWindow(ProfileId, activity, userServer.HomeCountry, CentredSize, HandleCentred);
            }
            else
            {
                service.GetGlobalWindow(activity, offset: 0, RequestedTopSize, HandleTop);
                service.GetGlobalProfileCenteredWindow(ProfileId, activity, CentredSize, HandleCentred);
            }

            void HandleTop(LeaderboardWindow window)
            {
                if (!window.Succeeded)
                    onGotWindows([FailedWindow]);
                else if (CutTopWindow(window))
                    AddDisplayNamesToLeaderboardWindowsAndSend([window], onGotWindows);
                else
                    CheckPair(top = window, centred);
            }

            void HandleCentred(LeaderboardWindow window) => CheckPair(top, centred = window);
        }

        void CheckPair(LeaderboardWindow? top, LeaderboardWindow? centred)
        {
            if (top is null || centred is null)
                return;
            if (!centred.Succeeded)
            {
                onGotWindows([FailedWindow]);
            }
            else if (centred.leaderboardEntries.Count == 0)
            {
                AddDisplayNamesToLeaderboardWindowsAndSend([top], onGotWindows);
            }
            else if (FindInconsistency(top.leaderboardEntries, centred) is { } inconsistency)
            {
                Logger.Log(inconsistency);
                RequestWindows();
            }
            else
            {
                AddDisplayNamesToLeaderboardWindowsAndSend([top, centred], onGotWindows);
            }
        }
    }

    /// <summary>Scores can change between the two requests. Returns null if the windows fit together.</summary>
    private static string? FindInconsistency(List<LeaderboardEntryWithName> topEntries, LeaderboardWindow centred)
    {
        if (centred.RankOffset <= topEntries.Count)
            return "Unexpected overlap - trying again";
        if (topEntries.Count == 0)
            return "Empty top window with populated centred one - trying again";
        if (centred.leaderboardEntries[0].LeaderboardEntry.Score > topEntries[^1].LeaderboardEntry.Score)
            return "Scores not sorted - trying again";
        var sharesPlayer = centred.leaderboardEntries.Exists(entry => topEntries.Exists(other => other.ProfileId == entry.ProfileId));
        return sharesPlayer ? "Duplicate user - trying again" : null;
    }

    private static void ReadyLeaderboardEntriesForClient(List<LeaderboardEntryWithName> entries)
    {
        foreach (var entry in entries)
            entry.LeaderboardEntry.ContextInfo?.Remove(LeaderboardActivities.MostScannedTagKey);
    }

    private bool TryAdmitRequest(string? activity, [NotNullWhen(true)] out LeaderboardService? service)
    {
        service = Service;
        return service is not null && activity is { Length: <= MaxActivityLength } && requestLimiter.TryTake();
    }

    /// <summary>Cuts the window to what is shown. Returns true if that includes the player and their neighbours.</summary>
    private bool CutTopWindow(LeaderboardWindow window)
    {
        var position = window.leaderboardEntries.FindIndex(entry => entry.ProfileId == ProfileId.entryId);
        var isNearTop = position is >= 0 and <= TopSize + NeighbourCount;
        var size = isNearTop ? Math.Max(position + 1 + NeighbourCount, TopSize) : TopSize;
        window.leaderboardEntries = [.. window.leaderboardEntries.Take(size)];
        return isNearTop;
    }

    private void AddDisplayNamesToLeaderboardWindowsAndSend(LeaderboardWindow[] windows, Action<LeaderboardWindow[]> onGotWindows)
    {
        var entries = windows.SelectMany(static window => window.leaderboardEntries).ToList();
        ReadyLeaderboardEntriesForClient(entries);
        NetworkServices.Instance.DisplayNameService!.LookupDisplayNames(
            entries.ConvertAll(entry => GetProfileId(entry.ProfileId)),
            names =>
            {
                foreach (var entry in entries)
                    entry.DisplayName = names.GetValueOrDefault(GetProfileId(entry.ProfileId))?.DisplayName;
                onGotWindows(windows);
            }
        );
    }

    private ProfileId GetProfileId(string? entryId) => ProfileId with { entryId = entryId };
}
