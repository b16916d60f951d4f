/// <summary>The base of the stages that count matches. It filters them by opponent and result.</summary>
public abstract class AchievementMatchStage : AchievementStage
{
    public MissionOpponentType opponentType { get; init; } = MissionOpponentType.Any;

    public bool requiresWin { get; init; }

    public bool requiresCompleteGame { get; init; }

    public sealed override int ConditionMetCount(MatchLeaveData matchLeaveData)
    {
        var lacksWin = requiresWin && !matchLeaveData.wasPlayerWinner;
        var lacksEnd = requiresCompleteGame && !matchLeaveData.hasMatchFinished;
        return lacksWin || lacksEnd || !opponentType.PresentIn(matchLeaveData) ? 0 : Count(matchLeaveData);
    }

    public sealed override IEnumerable<string> FindProblems() => [.. opponentType.FindProblems(), .. FindOwnProblems()];

    /// <summary>How much a match that has passed the filters adds to the progress.</summary>
    protected abstract int Count(MatchLeaveData match);

    protected virtual IEnumerable<string> FindOwnProblems() => [];
}
