namespace Tarvel.Infrastructure;

public enum PurchaseStoreProductResult
{
    Success,

    /// <summary>The request makes no sense, such as a wrong currency or quantity, or the connection was lost.</summary>
    FailedError,

    /// <summary>The product is not on sale, or the player owns everything in it.</summary>
    FailedNoLongerAvailable,
    FailedPriceChanged,
    FailedNotEnoughCredit,
    FailedPurchaseLimitReached,
}
