/// <summary>The short form of <c>tools/match soak</c>.</summary>
public sealed class LobbySoakTests
{
    [Theory]
    [InlineData(false, 30)]
    [InlineData(true, 10)]
    public void Random_players_are_paid_once_for_each_match_and_leave_nothing_behind(bool usesBackend, int minutes)
    {
        using var soak = new LobbySoak(playerCount: 16, usesBackend);

        soak.Run(TimeSpan.FromMinutes(minutes)).Distinct().Take(5).ShouldBeEmpty();

        soak.Counts["matches"].ShouldBeGreaterThan(10);
    }
}
