using System.Numerics;

public sealed class RewardTransitionTests : IDisposable
{
    private readonly RootPage root = new();

    public void Dispose() => root.Dispose();

    [Fact]
    public void ItFollowsAMovingTargetAndIsReplacedByTheReward()
    {
        var start = root.Add(new SceneObject("Start") { Rect = Rects.Center(10, 10) });
        var reward = root.Add(new SceneObject("Reward") { Rect = Rects.Center(10, 10, x: 100), IsActive = false });
        var transition = new RewardTransition(reward);
        var sliding = root.Add(new SceneObject("Sliding") { Rect = Rects.Center(10, 10), Components = [transition] });

        transition.Move(start.Rect, reward.Rect);
        reward.Rect.AnchoredPosition = new Vector2(400, 0);
        root.Wait(0.5);
        sliding.Rect.AnchoredPosition.X.ShouldBe(200, tolerance: 20);
        reward.IsActive.ShouldBeFalse();

        root.Wait(0.6);
        reward.IsActive.ShouldBeTrue();
        (sliding == null).ShouldBeTrue();
    }
}
