public class ClockTests
{
    [Fact]
    public void ARunningClockFollowsTheDateWithoutJumpingItself()
    {
        using var computer = new World();
        var clock = new Clock(computer.Clock);
        var timers = 0;
        using var timer = clock.CreateTimer(_ => timers++, state: null, TimeSpan.FromSeconds(10), Timeout.InfiniteTimeSpan);

        // Sleep moves the date, but not the time. A correction can also set it back.
        foreach (var jump in (TimeSpan[])[TimeSpan.FromHours(8), TimeSpan.FromDays(-365)])
        {
            computer.Clock.UtcNow += jump;
            computer.Step(1);
            clock.UtcNow.ShouldBe(computer.Clock.UtcNow);
        }

        clock.RealTime.ShouldBe(2, tolerance: 1e-6);
        timers.ShouldBe(0);
    }
}
