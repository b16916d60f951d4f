/// <summary>Counts the matches that the player ends with exactly a certain health.</summary>
public sealed class AchievementFinalHealthStage : AchievementMatchStage
{
    public AchievementFinalHealthStage() => requiresCompleteGame = true;

    public int remainingHealthRequired { get; init; }

    protected override int Count(MatchLeaveData match) => match.finalHealth == remainingHealthRequired ? 1 : 0;
}
