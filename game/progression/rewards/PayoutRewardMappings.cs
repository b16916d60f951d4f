using System.Diagnostics.CodeAnalysis;
using Tarvel.Infrastructure;

/// <summary>Which table is drawn when a pack or chest is opened.</summary>
public sealed class PayoutRewardMappings : ScriptableConfig<PayoutRewardMappings, PayoutRewardMappings.Mapping>
{
    public bool TryGetRewardTable(PayoutAsset payoutAsset, [NotNullWhen(true)] out RewardTable? rewardTable)
    {
        rewardTable = Array.Find(data, mapping => mapping.payoutAsset == payoutAsset)?.rewardTableAsset;
        return rewardTable is not null;
    }

    public sealed record Mapping(PayoutAsset payoutAsset, RewardTable rewardTableAsset);
}
