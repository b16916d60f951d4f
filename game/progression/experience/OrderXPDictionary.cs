/// <summary>A player's experience in each order.</summary>
public sealed class OrderXPDictionary(bool isServer, XPCurve xpCurve) : SyncDictionary<Order, XPContainer>(isServer)
{
    /// <summary>The orders in which a player has a level.</summary>
    public static readonly IReadOnlyList<Order> qualifyingOrders =
    [
        Order.Astral,
        Order.Dread,
        Order.Mountain,
        Order.Nature,
        Order.Storm,
        Order.Tech,
    ];

    public int GetXP(Order order) => TryGetValue(order, out var container) ? container.XP : 0;

    public XPLevel GetOrderLevel(Order order) => TryGetValue(order, out var container) ? container.GetLevel(xpCurve) : new XPLevel(1, 0);

    public int GetOrderLevelValue(Order order) => GetOrderLevel(order).level;

    public void AddXP(Order order, int xpToAdd)
    {
        if (!TryGetValue(order, out var container))
        {
            Add(order, new XPContainer(xpToAdd));
            return;
        }
        container.AddXP(xpToAdd);
        DirtyValue(order);
    }

    /// <summary>One, plus every level gained in any order.</summary>
    public int GetTotalLevel() => Keys.Sum(GetOrderLevelValue) - Count + 1;
}
