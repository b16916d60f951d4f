/// <summary>What the end of a match needs of the player's missions.</summary>
public interface IMatchMissions
{
    /// <summary>Advances the missions by a match. Returns all of them, including those that it completed.</summary>
    List<ActiveMission> UpdateMissionProgress(MatchLeaveData match);
}
