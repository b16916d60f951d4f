using System.Globalization;
using Tarvel.Infrastructure;

/// <content>Giving the player new missions.</content>
public sealed partial class MissionComponentServer
{
    public const int MAX_DAILY_MISSIONS = 3;
    public const int MAX_WEEKLY_MISSIONS = 1;

    private const DayOfWeek FirstDayOfWeek = DayOfWeek.Wednesday;
    private const int DaysPerWeek = 7;

    private readonly UnlockAsset vipStatus = ProgressionConfig.Instance.vipStatus;
    private readonly DailyEventScheduler scheduler = DailyEventScheduler.Instance;
    private int lastDailyMissionDay;
    private MissionType? lastDailyMissionReceived;
    private int lastWeeklyMissionDay;
    private MissionType? lastWeeklyMissionReceived;

    public bool WeeklyMissionsUnlocked => inventory.HasUnlocked(vipStatus);

    private bool HasRoomForDailyMission => activeDailyMissions.Count < MAX_DAILY_MISSIONS;

    /// <param name="awardMissionsNow">If false, the first mission comes with the next login or the next day.</param>
    public void UnlockDailyMissions(bool awardMissionsNow)
    {
        if (dailyMissionsUnlocked.Value)
            return;
        dailyMissionsUnlocked.Value = true;
        if (awardMissionsNow)
            AwardNewDailyMissions(scheduler.EpochDay);
    }

    /// <summary>For development. No client can call it.</summary>
    [Button("Unlock Daily Missions")]
    public void UnlockDailyMissionsDebug() => UnlockDailyMissions(awardMissionsNow: true);

    public void HandleDayRollover(int day)
    {
        AwardNewDailyMissions(day);
        AwardNewWeeklyMissions(day);
    }

    /// <summary>Draws the day's mission if it is due. Days on which the player was away are not made up for.</summary>
    public void AwardNewDailyMissions(int day)
    {
        if (!dailyMissionsUnlocked.Value || !HasRoomForDailyMission || WasDrawnSince(day, lastDailyMissionDay, today: day))
            return;
        if (Draw(MissionDatabase.Instance.dailyMissionRewardTable, activeDailyMissions, lastDailyMissionReceived) is not { } mission)
            return;
        lastDailyMissionReceived = mission;
        lastDailyMissionDay = day;
        AwardVisibleMission(mission, activeDailyMissions, "daily");
    }

    /// <summary>Draws the week's mission if it is due.</summary>
    public void AwardNewWeeklyMissions(int day)
    {
        var daysIntoWeek = (Clock.UtcNow.DayOfWeek - FirstDayOfWeek + DaysPerWeek) % DaysPerWeek;
        var isDue =
            activeWeeklyMissions.Count < MAX_WEEKLY_MISSIONS && !WasDrawnSince(day - daysIntoWeek, lastWeeklyMissionDay, today: day);
        if (!dailyMissionsUnlocked.Value || !WeeklyMissionsUnlocked || !isDue)
            return;
        if (Draw(MissionDatabase.Instance.weeklyMissionRewardTable, activeWeeklyMissions, lastWeeklyMissionReceived) is not { } mission)
            return;
        lastWeeklyMissionReceived = mission;
        lastWeeklyMissionDay = day;
        AwardVisibleMission(mission, activeWeeklyMissions, "weekly");
    }

    public void AwardNewHiddenMission(MissionType mission) => Award(mission, activeHiddenMissions, "hidden");

    /// <summary>Does nothing if the daily list is full or holds this mission. The day's draw is not used up.</summary>
    public void AwardNewDailyMission(MissionType mission)
    {
        if (HasRoomForDailyMission && !activeDailyMissions.Contains(mission))
            AwardVisibleMission(mission, activeDailyMissions, "daily");
    }

    protected override void OnEnabled() => scheduler.OnDayRollover += HandleDayRollover;

    protected override void OnDisabled() => scheduler.OnDayRollover -= HandleDayRollover;

    protected override void OnStarted() =>
        inventory.OnUnlocked += unlock =>
        {
            if (unlock == vipStatus)
                AwardNewWeeklyMissions(scheduler.EpochDay);
        };

    /// <summary>Ignores a draw that is more than a day ahead: the server's date was wrong then, and would stop the missions until it comes.</summary>
    private static bool WasDrawnSince(int firstDay, int drawDay, int today) => drawDay >= firstDay && drawDay <= today + 1;

    private static string[] GetNewItemPath(MissionType mission) => ["missions", mission.id.ToString(CultureInfo.InvariantCulture)];

    /// <summary>Avoids the last mission and the active ones if it can. Returns null if the table is empty.</summary>
    private static MissionType? Draw(RewardTable table, ActiveMissionSyncArray activeMissions, MissionType? lastReceived)
    {
        var reward = table.GenerateRewards(IsFresh).FirstOrDefault() ?? table.GenerateRewards().FirstOrDefault();
        return reward?.rewardType as MissionType;

        bool IsFresh(RewardTableEntry entry) =>
            entry.dropTableValue is not MissionType mission || (mission != lastReceived && !activeMissions.Contains(mission));
    }

    private void AwardVisibleMission(MissionType mission, ActiveMissionSyncArray missions, string listName)
    {
        Award(mission, missions, listName);
        newItemTracker.SetItemAsNew(GetNewItemPath(mission));
    }

    private void Award(MissionType mission, ActiveMissionSyncArray missions, string listName)
    {
        missions.Add(new ActiveMission(mission));
        SendAnalytics("MissionAwarded", mission, message => message.Add("type", listName));
    }
}
