using Tarvel.Infrastructure;

/// <summary>Counts the packs or chests that the player opens.</summary>
public sealed class MissionOpenType : MissionType
{
    public PayoutAsset[] validPayouts { get; init; } = [];

    public override int ConditionMetCount(PayoutAsset openedPayout) => validPayouts.Contains(openedPayout) ? 1 : 0;

    public override IEnumerable<string> FindProblems() =>
        validPayouts.Any(static payout => PayoutRewardMappings.Instance.TryGetRewardTable(payout, out _))
            ? []
            : ["none of validPayouts can be opened"];
}
