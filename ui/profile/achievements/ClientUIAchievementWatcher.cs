/// <summary>Queues a toast for every achievement stage that the player completes.</summary>
public sealed class ClientUIAchievementWatcher : ClientUIController
{
    protected override void OnStarted() =>
        this.WhileAlive.FollowPlayer<AchievementComponentClient>(
            static (achievements, untilLogout) =>
                untilLogout.Subscribe(() => achievements.OnCompleted += QueueToast, () => achievements.OnCompleted -= QueueToast)
        );

    private static void QueueToast(Achievement achievement)
    {
        // Read now, because the next stage may be complete too by the time the toast has its turn.
        var stageIndex = achievement.LastCompletedStage;
        ClientUI.Instance.RunSequence<ClientAchievementToastUI>(toast => toast.Initialise(achievement, stageIndex));
    }
}
