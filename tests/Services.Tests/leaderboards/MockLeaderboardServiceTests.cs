public sealed class MockLeaderboardServiceTests : StorageTest
{
    [Fact]
    public void ItWorksOnceItsDatabaseCanBeOpened()
    {
        var path = Path.Combine(World.Application.PersistentFolder!, "databases", $"{DocStoreProvider.AddressOf("leaderboard")}.db");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "This is no database.");
        var service = World.Add(new SceneObject()).Add(new MockLeaderboardService());
        Errors.ShouldContain(error => error.Contains(path));

        File.Delete(path);

        service.UpdateScores(ProfileId.ForUser("Ada"), countryCode: null, [new("test", new(score: 3, timeAchieved: 1, contextInfo: null))]);
        LeaderboardWindow? window = null;
        service.GetGlobalWindow("test", offset: 0, windowSize: 10, found => window = found);
        window!.leaderboardEntries.ShouldHaveSingleItem();
    }
}
