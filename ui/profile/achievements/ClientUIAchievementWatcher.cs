/// <summary>Queues a toast for every achievement stage that the player completes.</summary>
public sealed class ClientUIAchievementWatcher : ClientUIController
{
    /// <summary>The stages announced since the login. Completions within one server frame all arrive with the last one's stage.</summary>
    private readonly HashSet<(int AchievementId, int StageIndex)> announced = [];

    protected override void OnStarted() =>
        this.WhileAlive.FollowPlayer<AchievementComponentClient>(
            (achievements, untilLogout) =>
            {
                announced.Clear();
                untilLogout.Subscribe(() => achievements.OnCompleted += QueueToast, () => achievements.OnCompleted -= QueueToast);
            }
        );

    private void QueueToast(Achievement achievement)
    {
        // Read now, because the next stage may be complete too by the time the toast has its turn.
        var stageIndex = achievement.LastCompletedStage;
        if (announced.Add((achievement.achievementConfig.id, stageIndex)))
            ClientUI.Instance.RunSequence<ClientAchievementToastUI>(toast => toast.Initialise(achievement, stageIndex));
    }
}
