using Tarvel.Infrastructure;

/// <summary>Which payouts and curves the player components use. Server and client read the same file.</summary>
public sealed class ProgressionConfig : Asset
{
    public static ProgressionConfig Instance => World.Current.Resources.GetRequired<ProgressionConfig>();

    /// <summary>Paid for victories, and for the levels that printed cards gain.</summary>
    public required CurrencyAsset basicCurrency { get; init; }

    public required CurrencyAsset premiumCurrency { get; init; }

    /// <summary>Spent on cards and cosmetics, and paid for surplus copies.</summary>
    public required CurrencyAsset craftingCurrency { get; init; }

    public required CurrencyAsset basicLevelUpChestCurrency { get; init; }

    public required CurrencyAsset megaLevelUpChestCurrency { get; init; }

    /// <summary>For development: unless the server is in production, opening this currency gives every card. Usually null.</summary>
    public CurrencyAsset? debugAllCardsCurrency { get; init; }

    public required UnlockAsset vipStatus { get; init; }

    /// <summary>The levels of a player in one order.</summary>
    public required XPCurve orderCurve { get; init; }

    /// <summary>The levels of one printed card.</summary>
    public required XPCurve cardCurve { get; init; }

    public int maximumStamps { get; init; } = 3;

    /// <summary>Returns the chest that a player gets for reaching a total level.</summary>
    public CurrencyAsset GetLevelUpChest(int totalLevel) =>
        totalLevel == 5 || totalLevel % 10 == 0 ? megaLevelUpChestCurrency : basicLevelUpChestCurrency;
}
