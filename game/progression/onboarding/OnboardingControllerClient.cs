using Tarvel.Infrastructure;

/// <summary>Mirrors how far a new player has come. Its server half is <see cref="OnboardingControllerServer"/>.</summary>
[NetworkSyncId("OnboardingController")]
public sealed class OnboardingControllerClient : NetworkBehaviour
{
    private readonly SyncValueInt onboardingProgress = new();
    private readonly MissionType trainingGamesMission = OnboardingConfig.Instance.entryPointMission;
    private MissionComponentClient missionComponent = null!;

    /// <summary>The number of completed onboarding missions, from 0 to <see cref="OnboardingConfig.FinalProgress"/>.</summary>
    public int OnboardingProgress => onboardingProgress.Value;

    public bool CompletedTrainingGames() =>
        missionComponent.ActiveHiddenMissions.All(mission => mission.missionType != trainingGamesMission);

    protected override void OnCreated()
    {
        missionComponent = Object.Get<MissionComponentClient>()!;
        onboardingProgress.OnSyncValueChanged += static progress =>
            AttributionIntegration.Instance.SendEvent("OnboardingProgress", progress);
    }
}
