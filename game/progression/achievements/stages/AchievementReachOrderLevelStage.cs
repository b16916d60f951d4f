/// <summary>Follows the player's level in one order, or with <see cref="Order.Any"/> their total level.</summary>
public sealed class AchievementReachOrderLevelStage : AchievementStage
{
    public Order order { get; init; } = Order.Unaligned;

    public override int ConditionMetCount(AchievementXPData xpData)
    {
        if (xpData.order == order)
            return xpData.orderLevel - xpData.totalProgress;
        return order == Order.Any ? xpData.totalLevel - xpData.totalProgress : 0;
    }

    public override IEnumerable<string> FindProblems() =>
        order == Order.Any || OrderXPDictionary.qualifyingOrders.Contains(order) ? [] : [$"players have no level in the order {order}"];
}
