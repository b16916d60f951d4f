/// <summary>
/// Checks how the mock leaderboard copes with a broken store: a database file that can't be opened
/// at first, and a disk that is full. Both tests add the service to the world, submit through the
/// shared helper and look at the logged errors.
/// </summary>
public sealed class MockLeaderboardServiceTests : StorageTest
{
    [Fact]
    public void ItWorksOnceItsDatabaseCanBeOpened()
    {
        // The file has to lie at exactly the path the store derives from the name, or the service
        // would open a fresh database and log nothing.
        var path = Path.Combine(World.Application.PersistentFolder!, "databases", $"{DocStoreProvider.AddressOf("leaderboard")}.db");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "This is no database.");
        var service = World.Add(new SceneObject()).Add(new MockLeaderboardService());
        Errors.ShouldContain(error => error.Contains(path));

        // The same service instance is used after this, so it has to try opening the database
        // again by itself.
        File.Delete(path);

        Submit(service, "Ada");
        LeaderboardWindow? window = null;
        service.GetGlobalWindow("test", offset: 0, windowSize: 10, found => window = found);
        window!.leaderboardEntries.ShouldHaveSingleItem();
    }

    [Fact]
    public void AFullDiskIsLoggedOnceAMinute()
    {
        var service = World.Add(new SceneObject()).Add(new MockLeaderboardService());
        DocStoreProvider.Instance.GetOrCreateDatabase("leaderboard", initialiseAction: null).SimulateFullDisk(true);

        // World time doesn't advance in this loop, so all three failed writes fall within one
        // minute and only one error may appear.
        for (var match = 0; match < 3; match++)
            Submit(service, userId: new string('x', 100_000));

        Errors.ShouldHaveSingleItem();
    }

    private static void Submit(MockLeaderboardService service, string userId) =>
        service.UpdateScores(
            ProfileId.ForUser(userId),
            countryCode: null,
            [new("test", new(score: 3, timeAchieved: 1, contextInfo: null))]
        );
}
