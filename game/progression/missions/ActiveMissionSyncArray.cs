public sealed class ActiveMissionSyncArray(bool isServer) : SyncArray<ActiveMission>(isServer)
{
    public bool Contains(MissionType missionType) => Find(mission => mission.missionType == missionType) is not null;
}
