using Tarvel.Infrastructure;

/// <content>The player's levels, and the rewards for levels and victories.</content>
public sealed partial class OnlineUserServer
{
    /// <summary>What a rewarded victory pays in <see cref="ProgressionConfig.basicCurrency"/>.</summary>
    public const int CurrencyPerVictory = 5;

    private const int RewardedVictoriesPerDay = 20;

    private readonly OrderXPDictionary xpPerOrder = new(isServer: true, ProgressionConfig.Instance.orderCurve);

    [AutoWired]
    private readonly UserLeaderboardsServer leaderboards = null!;

    [AutoWired]
    private readonly AchievementComponentServer? achievementList = null;

    private int dailyVictoriesDay;
    private int dailyVictoriesCount;

    public XPCurve orderCurve => config.orderCurve;

    public XPLevel GetOrderLevel(Order order) => xpPerOrder.GetOrderLevel(order);

    public int GetOrderXpFull(Order order) => xpPerOrder.GetXP(order);

    public int GetTotalLevel() => xpPerOrder.GetTotalLevel();

    /// <summary>Adds experience, pays a chest for each total level gained, and returns the order's new level.</summary>
    public XPLevel AddOrderXP(Order order, int xpToAdd)
    {
        var totalLevelBefore = GetTotalLevel();
        var xpBefore = GetOrderXpFull(order);
        var orderLevelBefore = GetOrderLevel(order).level;

        xpPerOrder.AddXP(order, xpToAdd);
        sessionComponent.RequestSave();

        var totalLevelAfter = GetTotalLevel();
        for (var level = totalLevelBefore + 1; level <= totalLevelAfter; level++)
            inventory.Grant(config.GetLevelUpChest(level));

        var orderLevel = GetOrderLevel(order);
        leaderboards.SendOrderLevelUpdate(order);
        achievementList?.UpdateAchievementProgress(new AchievementXPData(orderLevel.level, totalLevelAfter, order));
        BIMessage.SendUserMessage(
            "OrderXP",
            sessionComponent,
            message =>
                message
                    .Add("order", order.ToString())
                    .Add("totalLevelBefore", totalLevelBefore)
                    .Add("totalLevelAfter", totalLevelAfter)
                    .Add("orderLevelBefore", orderLevelBefore)
                    .Add("orderLevelAfter", orderLevel.level)
                    .Add("xpBefore", xpBefore)
                    .Add("xpAfter", GetOrderXpFull(order))
        );
        return orderLevel;
    }

    /// <summary>Counts a victory, and returns whether it was paid. Only the first victories of a day are.</summary>
    public bool RecordCasualOrRankedVictory()
    {
        var today = DailyEventScheduler.Instance.EpochDay;
        dailyVictoriesCount = today == dailyVictoriesDay ? dailyVictoriesCount + 1 : 1;
        dailyVictoriesDay = today;
        sessionComponent.RequestSave();
        if (dailyVictoriesCount > RewardedVictoriesPerDay)
            return false;
        if (inventory.Grant(config.basicCurrency, CurrencyPerVictory))
            return true;
        Logger.LogError("Failed to get basic currency to award on match victory!");
        return false;
    }

    private void ImportExperience(SimpleJsonReader? reader)
    {
        if (reader is null)
        {
            foreach (var order in OrderXPDictionary.qualifyingOrders)
                xpPerOrder.Add(order, new XPContainer());
            return;
        }
        reader.GetPropertyAsDictionary("xpPerOrder", xpPerOrder);
        dailyVictoriesDay = reader.GetProperty<int>("dailyVictoriesDay");
        dailyVictoriesCount = reader.GetProperty<int>("dailyVictoriesCount");
    }
}
