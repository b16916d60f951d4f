using Tarvel.Infrastructure;

/// <summary>A mission that a player is working on.</summary>
public sealed class ActiveMission(MissionType missionType, int progressCount = 0) : NetworkSerialisable
{
    public ActiveMission()
        : this(null!) { }

    public MissionType missionType { get; private set; } = missionType;

    public int progressCount { get; set; } = progressCount;

    public bool IsComplete => progressCount >= missionType.targetAmount;

    /// <summary>Returns whether the progress changed.</summary>
    public bool UpdateProgress(MatchLeaveData matchLeaveData) => AddProgress(missionType.ConditionMetCount(matchLeaveData));

    /// <summary>Returns whether the progress changed.</summary>
    public bool UpdateProgress(PayoutAsset openedPayout) => AddProgress(missionType.ConditionMetCount(openedPayout));

    public void Serialise(NetworkWriter writer)
    {
        writer.Write(missionType);
        writer.Write(progressCount);
    }

    public void Deserialise(NetworkReader reader)
    {
        missionType = reader.ReadScriptableObject<MissionType>()!;
        progressCount = reader.ReadInt32();
    }

    private bool AddProgress(int count)
    {
        var oldProgress = progressCount;
        progressCount = Math.Min(oldProgress + count, missionType.targetAmount);
        return progressCount != oldProgress;
    }
}
