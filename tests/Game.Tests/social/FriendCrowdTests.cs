/// <summary>The short form of <c>./bench friends</c>.</summary>
public sealed class FriendCrowdTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LoggingInAndOutLeavesNoSubscription(bool usesBackend)
    {
        using var crowd = new FriendCrowd(players: 12, friendsEach: 5, usesBackend);
        for (var round = 0; round < 2; round++)
        {
            crowd.LogIn();
            crowd.SubscriptionCount.ShouldBeGreaterThanOrEqualTo(12);
            crowd.LogOut();
            crowd.SubscriptionCount.ShouldBe(0);
        }
        crowd.Cluster.Errors.ShouldBeEmpty();
    }
}
