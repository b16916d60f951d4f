/// <summary>What the end of a match needs of the player's achievements.</summary>
public interface IMatchAchievements
{
    void UpdateAchievementProgress(MatchLeaveData match);
}
