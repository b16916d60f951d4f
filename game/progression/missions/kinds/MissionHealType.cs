/// <summary>Counts the health that the player restores.</summary>
public sealed class MissionHealType : MissionType
{
    public MissionOpponentType opponentType { get; init; }

    public override int ConditionMetCount(MatchLeaveData matchLeaveData) =>
        opponentType.PresentIn(matchLeaveData) ? matchLeaveData.healingDone : 0;

    public override IEnumerable<string> FindProblems() => opponentType.FindProblems();
}
