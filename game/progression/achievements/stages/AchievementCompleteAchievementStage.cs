/// <summary>Follows the number of completed stages, or of certain achievements that have reached certain stages.</summary>
public sealed class AchievementCompleteAchievementStage : AchievementStage
{
    public enum Type
    {
        Total,
        Specific,
    }

    public Type type { get; init; }

    /// <summary>Only for <see cref="Type.Specific"/>.</summary>
    public AchievementCompleteData[] achievementsToComplete { get; init; } = [];

    public override int ConditionMetCount(IEnumerable<Achievement> achievements) =>
        type switch
        {
            Type.Total => achievements.Sum(static achievement => achievement.LastCompletedStage + 1),
            Type.Specific => achievements.Count(HasWantedStage),
            _ => 0,
        };

    public override IEnumerable<string> FindProblems()
    {
        // The most that a player can have before this stage: everything else, and the earlier stages of its own achievement.
        var bestProgress = AchievementDatabase.Instance.Select(config =>
        {
            var stages = config.stages.TakeWhile(stage => stage != this).ToArray();
            return new Achievement(config, stages.LastOrDefault()?.targetProgress ?? 0, stages.Length - 1);
        });
        return CheckTargetAgainst(ConditionMetCount(bestProgress));
    }

    private bool HasWantedStage(Achievement achievement) =>
        achievementsToComplete.Any(wanted =>
            wanted.achievement == achievement.achievementConfig.Name && achievement.IsStageComplete(wanted.stage)
        );
}
