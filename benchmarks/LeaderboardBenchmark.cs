/*
 * Fills a board through the server's leaderboard service and times reading it, fetching windows,
 * ranking friends and moving an entry. Ada is the only real client; the other 99,999 entries are
 * bare profile ids with scores from 1 to 99,999. She is put first and then last, and her score of
 * 0 from the second round must stay, because CheckRanks derives the expected ranks from it. A
 * wrong answer throws, so figures are printed only for requests that gave the right one.
 */
using System.Diagnostics;
using Tarvel.Infrastructure;

/// <summary>Times a player's leaderboard requests on a server, at both ends of a board of 100,000 entries, and checks the answers.</summary>
internal static class LeaderboardBenchmark
{
    private const string Activity = "benchmark";
    private const int EntryCount = 100_000;
    private const int FriendCount = 200;
    private const int Requests = 30;

    public static void Run()
    {
        using var cluster = new TestCluster();
        var server = cluster.StartServer();
        var ada = cluster.StartPlayer(server, "Ada");
        var others = Enumerable
            .Range(1, EntryCount - 1)
            .Select(static number => ProfileId.ForUser(new Guid(number, 0, 0, new byte[8]).ToString()))
            .ToList();
        // Submit uses NetworkServices.Instance, which is the server's only inside Do.
        server.Do(() =>
        {
            foreach (var (index, other) in others.Index())
                Submit(other, score: index + 1);
        });
        // Every 500th entry, which gives 200 friends spread over the whole board, with scores 1,
        // 501 and so on up to 99,501.
        var friends = others.Where(static (_, index) => index % (EntryCount / FriendCount) == 0).ToList();

        Figures.Print("reading the board at the server's start, ms", Time(() => server.Get(static () => new LeaderboardStore())));
        // Ranks count from 0. A score of 100,000 beats all others and gives rank 0; a score of 0
        // is below all and gives rank 99,999.
        foreach (var (name, score, rank) in new[] { ("first", EntryCount, 0), ("last", 0, EntryCount - 1) })
        {
            server.Do(() => Submit(ada.ProfileId, score));
            var window = GetWindows(ada)[^1];
            // The last window is the one around the player. Its offset is the rank of its first
            // entry, so an offset of 99,990 and index 9 would give rank 99,999.
            var ownRank = window.RankOffset + window.leaderboardEntries.FindIndex(static entry => entry.DisplayName?.BaseName == "Ada");
            if (ownRank != rank)
                throw new InvalidOperationException($"The player is at {ownRank} instead of {rank}");
            Figures.Print($"top and centred windows of the {name} player, ms", MeasureMedianMs(cluster, () => GetWindows(ada)));
        }
        Figures.Print($"ranks of {FriendCount} friends, ms", MeasureMedianMs(cluster, () => server.Do(() => CheckRanks(friends))));
        Figures.Print(
            "update from last to first and back, ms",
            MeasureMedianMs(cluster, () => server.Do(() => MoveToTopAndBack(others[0])))
        );
    }

    private static void Submit(ProfileId player, double score) =>
        NetworkServices.Instance.LeaderboardService!.UpdateScores(
            player,
            countryCode: null,
            [new(Activity, new LeaderboardEntry(score, 0, []))]
        );

    /// <summary>
    /// Ends at the score it began with, so each repetition does the same work and the board stays
    /// as it was.
    /// </summary>
    private static void MoveToTopAndBack(ProfileId player)
    {
        Submit(player, EntryCount);
        Submit(player, score: 1);
    }

    private static void CheckRanks(List<ProfileId> friends) =>
        NetworkServices.Instance.LeaderboardService!.GetGlobalRanks(
            friends,
            Activity,
            static (_, ranks) =>
            {
                if (
                    ranks.Count != FriendCount
                    || ranks.Values.Any(static rank => rank!.GlobalRank != EntryCount - 1 - rank.LeaderboardEntry.Score)
                )
                    throw new InvalidOperationException("A friend has the wrong rank");
            }
        );

    /// <summary>The mocks answer inside the call, names included.</summary>
    private static LeaderboardWindow[] GetWindows(TestGameClient player)
    {
        // The callback fills this before the call returns. With a later answer the array would
        // still be empty and the check below would throw.
        LeaderboardWindow[] windows = [];
        player.DoOnServer<UserLeaderboardsServer>(boards =>
            boards.GetTopAndCentredLeaderboardWindows(Activity, regional: false, answer => windows = answer)
        );
        return windows[0].Succeeded ? windows : throw new InvalidOperationException("The request failed");
    }

    private static double MeasureMedianMs(TestCluster cluster, Action request)
    {
        // Refills the player's allowance of requests.
        cluster.Advance(seconds: 10);
        // The 30 requests run one after another while Median reads the sequence, with no time
        // passing on the cluster between them, so they all draw on the one allowance.
        return Figures.Median(Enumerable.Range(0, Requests).Select(_ => Time(request)));
    }

    private static double Time(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
