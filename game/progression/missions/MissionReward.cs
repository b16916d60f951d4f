using Tarvel.Infrastructure;

/// <summary>What a mission or a stage of an achievement pays.</summary>
public sealed class MissionReward
{
    /// <summary>A currency or an unlock.</summary>
    public PayoutAsset? rewardType { get; init; }

    /// <summary>The amount of a currency. Unlocks ignore it.</summary>
    public int rewardAmount { get; init; } = 1;
}
