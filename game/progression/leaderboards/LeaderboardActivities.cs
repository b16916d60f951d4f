/// <summary>The names of the game's leaderboards.</summary>
public static class LeaderboardActivities
{
    public const string TotalOrderLevel = "order-level:total";
    public const string TotalCardLevel = "card-level:total";
    public const string MostScannedCard = "tribute:most-scanned-card";
    public const string MostScannedCollection = "tribute:most-scanned-collection";
    public const string MostTributePoints = "tribute:most-tribute-points";

    /// <summary>
    /// In the context of a <see cref="MostScannedCard"/> entry. Whoever knows a tag can scan it, so no client may get it.
    /// </summary>
    internal const string MostScannedTagKey = "mostScannedTag";

    public static string OrderLevel(Order order) => $"order-level:{order.ToString().ToLowerInvariant()}";

    public static string CardLevel(CardLibraryArcheType card) => $"card-level:id-{card.cardArchetypeId}";
}
