/// <summary>Counts the damage that the player deals.</summary>
public sealed class MissionDamageType : MissionType
{
    public MissionOpponentType opponentType { get; init; }

    public override int ConditionMetCount(MatchLeaveData matchLeaveData) =>
        opponentType.PresentIn(matchLeaveData) ? matchLeaveData.damageDone : 0;

    public override IEnumerable<string> FindProblems() => opponentType.FindProblems();
}
