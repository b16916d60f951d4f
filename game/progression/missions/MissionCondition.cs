using Tarvel.Infrastructure;

/// <summary>A condition that nothing meets. The kinds of <see cref="MissionType"/> hold their own conditions instead.</summary>
public class MissionCondition
{
    public int actionTarget { get; init; }

    public virtual int ConditionMetCount(MatchLeaveData matchLeaveData) => 0;

    public virtual int ConditionMetCount(PayoutAsset openedPayout) => 0;
}
