/// <summary>Shows the player's daily and weekly missions, and when the next ones arrive.</summary>
public sealed class ClientMissionsUI : ClientOnlineScreen, IRegisteredUI
{
    private readonly MissionBoard board = new(ShowWeeklyMissionUnlockInfo);

    public ClientMissionsUI() => PageTitle = "Missions";

    public static void ShowWeeklyMissionUnlockInfo() => ClientUI.Instance.ShowOverlay<ClientBecomeAVipOverlay>();

    public SceneObject Build() => ScreenFrame.Create("Missions", board.Build());

    public void UpdateMissions()
    {
        if (LocalPlayer.Get<MissionComponentClient>() is { } missions)
            board.Show(missions, LocalPlayer.ServerUtcNow);
    }

    protected override void OnShown()
    {
        var missions = LocalPlayer.Get<MissionComponentClient>()!;
        this.WhileActive.Subscribe(() => missions.OnModified += UpdateMissions, () => missions.OnModified -= UpdateMissions);
        UpdateMissions();
    }
}
