using Tarvel.Infrastructure;
using static Engine.UI.Rects;

/// <summary>The three daily slots and the weekly slot, filled from the player's missions.</summary>
/// <param name="onUnlockInfoClicked">Runs when the player asks about the locked weekly slot. Null for no such button.</param>
public sealed class MissionBoard(Action? onUnlockInfoClicked)
{
    /// <summary>The root of the marks of missions that the player has not seen.</summary>
    private const string NewItemPath = "missions";

    private const float SlotY = 425;
    private const float WeeklyX = 1090;

    private readonly UIMissionSlot[] dailyMissionSlots = [new(), new(), new()];
    private readonly UIMissionSlot weeklyMissionSlot = new() { OnUnlockInfoClicked = onUnlockInfoClicked };
    private SceneObject weeklyHeading = null!;
    private SceneObject lockedHint = null!;

    public static bool IsNew(ActiveMission mission) =>
        LocalPlayer.Get<NewItemTrackerClient>()?.HasNewItem(NewItemPath, $"{mission.missionType.id}") ?? false;

    public static TimeSpan TimeUntilNextDaily(DateTime utcNow) => utcNow.Date.AddDays(1) - utcNow;

    /// <summary>Weekly missions arrive on Wednesdays.</summary>
    public static TimeSpan TimeUntilNextWeekly(DateTime utcNow) => utcNow.Date.AddDays((9 - (int)utcNow.DayOfWeek) % 7 + 1) - utcNow;

    public SceneObject Build()
    {
        weeklyHeading = Heading("Weekly", WeeklyX, UIMissionSlot.Width);
        lockedHint = Kit.EmptyState(
            Around(860, SlotY, 600, 200),
            "missions",
            "More missions await",
            "Finish your first missions to get a new one every day."
        );
        lockedHint.Add(Shades.Spot(Center(760, 380), alpha: 0.9f)).MoveToFirst();
        return new("Missions")
        {
            Rect = Center(UIRoot.Width, UIRoot.Height),
            Children =
            [
                Heading("Daily", x: 482, width: 852),
                weeklyHeading,
                lockedHint,
                .. dailyMissionSlots.Select(static (slot, index) => slot.Build(190 + index * 292, SlotY)),
                weeklyMissionSlot.Build(WeeklyX, SlotY),
            ],
        };
    }

    /// <summary>Fills the slots, and marks the missions as seen.</summary>
    /// <param name="serverUtcNow">Null leaves the countdowns out.</param>
    public void Show(MissionComponentClient missions, DateTime? serverUtcNow)
    {
        var daily = missions.ActiveDailyMissions;
        var isUnlocked = missions.AreDailyMissionsUnlocked;
        foreach (var (index, slot) in dailyMissionSlots.Index())
        {
            var mission = daily.ElementAtOrDefault(index);
            var untilNext = index == daily.Count && isUnlocked && serverUtcNow is { } now ? TimeUntilNextDaily(now) : (TimeSpan?)null;
            slot.Object.IsActive = mission is not null || untilNext is not null;
            if (slot.Object.IsActive)
                slot.Configure(isUnlocked: true, untilNext, mission, mission is not null && IsNew(mission));
        }

        var weekly = isUnlocked ? missions.ActiveWeeklyMission : null;
        var isWeeklyNew = weekly is not null && IsNew(weekly);
        weeklyHeading.IsActive = isUnlocked;
        weeklyMissionSlot.Object.IsActive = isUnlocked;
        lockedHint.IsActive = !isUnlocked && daily.Count <= 1;
        if (isUnlocked)
        {
            var untilNext = serverUtcNow is { } now ? TimeUntilNextWeekly(now) : (TimeSpan?)null;
            weeklyMissionSlot.Configure(missions.AreWeeklyMissionsUnlocked, untilNext, weekly, isWeeklyNew);
        }
        if (isWeeklyNew || daily.Any(IsNew))
            LocalPlayer.Get<NewItemTrackerClient>()!.ViewItems(NewItemPath);
    }

    private static SceneObject Heading(string text, float x, float width)
    {
        const float TextWidth = 152;
        var ruleWidth = (width - TextWidth) / 2;
        return new(text)
        {
            Rect = Around(x, 122, width, 54),
            Children =
            [
                Shades.Spot(Center(360, 110), alpha: 0.6f),
                Kit.Rule(At(0, 0.5f, ruleWidth, 1)),
                Kit.Rule(At(1, 0.5f, ruleWidth, 1)),
                Kit.Gilt(new Label(text), Fill(), 34),
            ],
        };
    }
}
