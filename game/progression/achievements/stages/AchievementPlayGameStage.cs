/// <summary>Counts matches.</summary>
public sealed class AchievementPlayGameStage : AchievementMatchStage
{
    public AchievementPlayGameStage() => requiresCompleteGame = true;

    /// <summary><see cref="MatchmakingType.None"/> stands for all types.</summary>
    public MatchmakingType matchType { get; init; }

    protected override int Count(MatchLeaveData match) => matchType == MatchmakingType.None || matchType == match.matchmakingType ? 1 : 0;
}
