using Tarvel.Infrastructure;

/// <summary>Mirrors the player's missions. Its server half is <see cref="MissionComponentServer"/>.</summary>
[NetworkSyncId("Mission")]
public sealed class MissionComponentClient : NetworkBehaviour
{
    private readonly UnlockAsset vipStatus = ProgressionConfig.Instance.vipStatus;
    private readonly ActiveMissionSyncArray activeHiddenMissions = new(isServer: false);
    private readonly SyncValueBool dailyMissionsUnlocked = new();
    private readonly ActiveMissionSyncArray activeDailyMissions = new(isServer: false);
    private readonly ActiveMissionSyncArray activeWeeklyMissions = new(isServer: false);

    /// <summary>Raised for each new daily mission, and at login for those that the player already has.</summary>
    public event Action<ActiveMission>? OnAwarded;

    /// <summary>Raised for each completed daily mission.</summary>
    public event Action<ActiveMission>? OnCompleted;

    /// <summary>Raised when the daily or the weekly list has changed.</summary>
    public event Action? OnModified;

    public IReadOnlyList<ActiveMission> ActiveHiddenMissions => activeHiddenMissions;

    /// <summary>During onboarding, this list holds the current onboarding mission.</summary>
    public IReadOnlyList<ActiveMission> ActiveDailyMissions => activeDailyMissions;

    public ActiveMission? ActiveWeeklyMission => activeWeeklyMissions.FirstOrDefault();

    public bool AreDailyMissionsUnlocked => dailyMissionsUnlocked.Value;

    /// <summary>Whether the player owns the VIP unlock, even while daily missions are still locked.</summary>
    public bool AreWeeklyMissionsUnlocked => Object.Get<InventoryClient>()!.IsUnlocked(vipStatus);

    protected override void OnCreated()
    {
        activeDailyMissions.OnModified += RaiseModified;
        activeWeeklyMissions.OnModified += RaiseModified;
        activeDailyMissions.OnElementInserted += (_, mission) => Logger.Raise(OnAwarded, mission);
        activeDailyMissions.OnElementRemoved += (_, mission) =>
        {
            // The server removes only completed missions.
            mission.progressCount = mission.missionType.targetAmount;
            Logger.Raise(OnCompleted, mission);
        };
    }

    private void RaiseModified() => Logger.Raise(OnModified);
}
