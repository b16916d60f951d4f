/// <summary>
/// Checks that Tracking2dBehaviour survives a handler that calls ForceTargetLoss while Execute is
/// still reporting tracks.
/// </summary>
public class Tracking2dBehaviourTests : VisionTest
{
    /// <summary>
    /// Victim 2 is lost before its turn and is never reported as tracked, victim 1 drops the track
    /// being reported, and 9 names no track and changes nothing. Shutdown reports the remaining
    /// tracks from newest to oldest.
    /// </summary>
    [Theory]
    [InlineData(2, false, "tracked 1, lost 2, tracked 3", "lost 3, lost 1")]
    [InlineData(1, true, "tracked 1, lost 1, tracked 2, tracked 3", "lost 3, lost 2")]
    [InlineData(3, true, "tracked 1, lost 3, tracked 2", "lost 2, lost 1")]
    [InlineData(9, true, "tracked 1, tracked 2, tracked 3", "lost 3, lost 2, lost 1")]
    public void AHandlerMayDropATrackDuringAnUpdate(int victim, bool isImmediate, string inPass, string atShutdown)
    {
        FakeTracker.Install();
        var tracking = new Tracking2dBehaviour();
        StartPipeline(new FakeCamera(), tracking);
        var events = new List<string>();
        tracking.OnTargetLost += (id, _) => events.Add($"lost {id}");
        tracking.OnTargetTracked += (id, _, _) =>
        {
            events.Add($"tracked {id}");
            if (id == (TrackingId)1)
                tracking.ForceTargetLoss((TrackingId)victim, isImmediate);
        };
        var target = TestCards.CreateTargets(count: 1)[0];
        for (var i = 0; i < 3; i++)
            tracking.AddActiveTarget(target, 0, Homography.Identity);

        tracking.Execute(0, out _);
        string.Join(", ", events).ShouldBe(inPass);
        // Emptied so that the second string holds only the losses that disabling causes.
        events.Clear();
        tracking.IsEnabled = false;
        string.Join(", ", events).ShouldBe(atShutdown);
    }
}
