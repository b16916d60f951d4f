/// <summary>
/// Runs each leaderboard test twice, through the nested classes at the end: once with mocks and
/// once with a real backend process. Submit and GetWindow wrap the service, whose answers arrive
/// through callbacks that Call turns into return values. Where the two variants differ, as with
/// regional boards, the expectation depends on whether Cluster.Backend is null. The personal
/// leaderboard is tested directly as an object, without the service.
/// </summary>
public abstract class LeaderboardServiceTests(bool usesBackend) : ServiceTest<LeaderboardService>(usesBackend)
{
    private const string Activity = "test";

    [Fact]
    public void TheBoardMatchesAReferenceListAlsoAfterARestart()
    {
        // The fixed seed gives the same 300 updates in every run, so a failure can be repeated.
        var random = new Random(28);
        var expected = new List<(string Id, double Score)>();
        for (var update = 1; update <= 300; update++)
        {
            // Few different scores, so that there are many ties.
            var id = $"player{random.Next(40)}";
            // The eight possible scores run from 0.25 to 7.25. Quarters are exact in binary, so
            // comparing the doubles for equality is reliable.
            var score = random.Next(8) + 0.25;
            Submit(id, score);
            // A new score replaces the player's old one even when it is lower, so the old entry
            // must go before the position is counted.
            expected.RemoveAll(entry => entry.Id == id);
            // The list is in descending order, so the number of entries with an equal or higher
            // score is the insertion index. With 7.25, 5.25, 5.25, 3.25 a new 5.25 goes to index
            // 3, behind the earlier ties.
            expected.Insert(expected.Count(entry => entry.Score >= score), (id, score));
            // 150 is also a multiple of 10, so the board is compared straight after the restart,
            // before another update could hide a loss.
            if (update == 150)
                RestartStore();
            if (update % 10 != 0)
                continue;

            // Only 40 ids exist, so a window of 50 returns the whole board.
            GetWindow(offset: 0, size: 50)
                .leaderboardEntries.Select(static entry => (entry.ProfileId!, entry.LeaderboardEntry.Score))
                .ShouldBe(expected);
            // Ranks count from zero, like IndexOf. The pair was submitted in this very round, so
            // it is in the list.
            var rank = Call<LeaderboardEntryWithRank?>(done => Service.GetGlobalRank(ProfileId.ForUser(id), Activity, done))!;
            (rank.GlobalRank, rank.TotalGlobalScores).ShouldBe((expected.IndexOf((id, score)), expected.Count));
        }
    }

    [Theory]
    [InlineData("player2", 0, 21)]
    [InlineData("player14", 4, 21)]
    [InlineData("player39", 29, 11)]
    [InlineData("nobody", 0, 0)]
    public void ACentredWindowIsCutAtTheEndsOfTheBoard(string id, int offset, int count)
    {
        // Scores fall from 100 to 61, so player N stands at index N.
        for (var i = 0; i < 40; i++)
            Submit($"player{i}", score: 100 - i);

        // A width of 21 means ten places either side. Player14 gets 4 to 24 and player39 only 29
        // to 39, which is 11 entries. For player2 the start stops at 0 and the window still holds
        // 21. An unknown player gets a successful, empty window.
        var window = Call<LeaderboardWindow>(done => Service.GetGlobalProfileCenteredWindow(ProfileId.ForUser(id), Activity, 21, done));

        (window.Succeeded, window.RankOffset, window.leaderboardEntries.Count).ShouldBe((true, offset, count));
        GetWindow(offset: 38, size: 41).leaderboardEntries.Select(static entry => entry.ProfileId).ShouldBe(["player38", "player39"]);
    }

    [Fact]
    public void OnlyTheBackendHasRegionalBoards()
    {
        // Ada leads globally, and Bob is alone in his region. A regional board therefore shows one
        // entry with Bob at 0, while the mock answers with the global board of two and Bob at 1.
        Submit("ada", score: 3, countryCode: "NZ");
        Submit("bob", score: 2, countryCode: "IE");
        var hasRegions = Cluster.Backend is not null;

        var window = Call<LeaderboardWindow>(done => Service.GetRegionalWindow(Activity, "IE", offset: 0, windowSize: 5, done));
        var rank = Call<LeaderboardEntryWithRank?>(done =>
            Service.GetGlobalAndRegionalRank(ProfileId.ForUser("bob"), "IE", Activity, done)
        )!;

        window.leaderboardEntries.Count.ShouldBe(hasRegions ? 1 : 2);
        (rank.GlobalRank, rank.RegionalRank).ShouldBe((1, hasRegions ? 0 : 1));
        // Without a country code the backend variant reports failure, while the mock, which does
        // not separate regions, still succeeds.
        Call<LeaderboardWindow>(done => Service.GetRegionalWindow(Activity, countryCode: null, 0, 5, done)).Succeeded.ShouldBe(!hasRegions);
    }

    [Fact]
    public void APersonalLeaderboardKeepsTheBestScoresOnce() =>
        Server.Do(static () =>
        {
            LeaderboardConfiguration.Instance.GetConfiguration(Activity).maxPersonalStored = 3;
            var board = new PersonalLeaderboard { activity = Activity };
            (double Score, long Time)[] scores = [(90, 1), (50, 2), (70, 3), (40, 4), (70, 5), (99, 3)];

            // ToList records each score once and in order. 70 at time 5 goes in front of the equal
            // 70 and pushes out the 50. 40 finds the board full of better scores, and 99 is
            // refused although it is the best, because time 3 is already stored. Both return -1.
            scores.Select(score => board.RecordScore(score.Score, score.Time, [])).ToList().ShouldBe([0, 1, 1, -1, 1, -1]);

            var copy = new PersonalLeaderboard();
            copy.FromJson(board.ToJson());
            copy.scores.Select(static entry => entry.TimeAchieved).ShouldBe([1, 5, 3]);
        });

    /// <summary>
    /// Every entry has the time 0, so the order of ties can't come from the time achieved.
    /// </summary>
    private void Submit(string id, double score, string? countryCode = null) =>
        Server.Do(() => Service.UpdateScores(ProfileId.ForUser(id), countryCode, [new(Activity, new LeaderboardEntry(score, 0, []))]));

    private LeaderboardWindow GetWindow(int offset, int size) =>
        Call<LeaderboardWindow>(done => Service.GetGlobalWindow(Activity, offset, size, done));

    /// <summary>
    /// Runs ten frames and then kills both processes instead of stopping them, so the scores must
    /// already be stored by then. The backend starts before the server that uses it, and with mocks
    /// there is no backend to restart.
    /// </summary>
    private void RestartStore()
    {
        Cluster.Step(frames: 10);
        Server.Kill();
        Cluster.Backend?.Kill();
        Cluster.Backend?.Start();
        Server.Start();
    }

    public sealed class WithMocks() : LeaderboardServiceTests(usesBackend: false);

    public sealed class WithBackend() : LeaderboardServiceTests(usesBackend: true);
}
