/// <summary>The short form of <c>tools/match soak</c>.</summary>
public sealed class LobbySoakTests
{
    [Theory]
    [InlineData(false, 1, 30)]
    [InlineData(true, 1, 10)]
    [InlineData(true, 3, 10)]
    public void RandomPlayersArePaidOnceForEachMatchAndLeaveNothingBehind(bool usesBackend, int serverCount, int minutes)
    {
        using var soak = new LobbySoak(playerCount: 16, usesBackend, serverCount);

        soak.Run(TimeSpan.FromMinutes(minutes)).Distinct().Take(5).ShouldBeEmpty();

        soak.Counts["matches"].ShouldBeGreaterThan(10);
    }
}
