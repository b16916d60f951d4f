using System.Globalization;
using Tarvel.Infrastructure;

public class MissionsScreenTests
{
    [Fact]
    public void TheScreenFollowsTheMissionsAndMarksThemAsSeen()
    {
        using var shell = new TestShell().StartAtMainMenu(static player => player.SkipOnboarding(progress: 0));
        shell.Open<ClientMissionsUI>();
        shell.Shows("Into the Mire").ShouldBeTrue();
        shell.Shows("Next mission in").ShouldBeFalse();
        shell.Shows("VIP only").ShouldBeFalse();

        shell.Player.SkipOnboarding();
        shell.Wait(1);

        shell.Shows("Into the Mire").ShouldBeFalse();
        shell.Shows("Next mission in").ShouldBeTrue();
        shell.Player.Half<NewItemTrackerClient>().HasNewItems("missions").ShouldBeFalse();
        shell.Press("How to unlock");
        shell.UI.GetOverlay<ClientBecomeAVipOverlay>()!.IsLive.ShouldBeTrue();
    }

    [Fact]
    public void TheCountdownFollowsTheServersDate()
    {
        using var shell = new TestShell().StartAtMainMenu(static player => player.SkipOnboarding());
        shell.Open<ClientMissionsUI>();
        var left = MissionBoard.TimeUntilNextDaily(shell.Server.World.Clock.UtcNow.UtcDateTime);

        shell.Server.World.Clock.UtcNow += TimeSpan.FromHours(8);
        shell.World.Clock.UtcNow += TimeSpan.FromDays(365);
        shell.Wait(1);

        left -= TimeSpan.FromHours(8);
        shell.Shows($"{left.Hours:00}:{left.Minutes:00}:").ShouldBeTrue();
    }

    [Fact]
    public void AWeeklyMissionThatArrivesAloneIsMarkedAsSeenToo()
    {
        using var shell = new TestShell().StartAtMainMenu(static player => player.SkipOnboarding());
        shell.Open<ClientMissionsUI>();
        shell.Wait(1);
        shell.Open<ClientMainMenuUI>();
        var tracker = shell.Player.Half<NewItemTrackerClient>();
        shell.Player.Give("vip");
        shell.WaitUntil(() => tracker.HasNewItems("missions"));

        shell.Open<ClientMissionsUI>();
        shell.Wait(1);

        shell.Shows("VIP only").ShouldBeFalse();
        tracker.HasNewItems("missions").ShouldBeFalse();
    }

    [Fact]
    public void EveryMissionCanBeShown()
    {
        using var shell = new TestShell();
        var slot = new UIMissionSlot();
        shell.World.Add(UIRoot.Canvas("Slot", UILayers.Screen, slot.Build(0, 0)));
        slot.Show();

        foreach (var type in MissionDatabase.Instance)
        {
            slot.Configure(isUnlocked: true, nextMissionTime: null, new ActiveMission(type), isNew: false);

            CardsAsset.FindCard(slot.Object.GetInChildren<CardArtImage>()!.CardID!.Value).ShouldNotBeNull();
            slot.Object.GetAllInChildren<UIMissionSlotReward>().Count.ShouldBe(type.rewards.Length);
        }
    }

    [Theory]
    [InlineData("2026-03-03 18:00", "06:00:00")] // a Tuesday
    [InlineData("2026-03-04 00:00", "7d 00:00:00")]
    [InlineData("2026-03-08 23:59", "2d 00:01:00")]
    public void TheWeeklyMissionComesOnTheNextWednesday(string utcNow, string expected) =>
        UIMissionSlot
            .FormatTimeLeft(MissionBoard.TimeUntilNextWeekly(DateTime.Parse(utcNow, CultureInfo.InvariantCulture)))
            .ShouldBe(expected);
}
