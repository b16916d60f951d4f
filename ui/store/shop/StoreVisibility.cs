using Tarvel.Infrastructure;

/// <summary>Decides which products and directories the store shows.</summary>
public static class StoreVisibility
{
    /// <summary>True if it holds a product that is shown, at any depth.</summary>
    public static bool ShouldDirectoryBeDisplayed(this StoreClient store, StoreLayoutEntry directory) =>
        directory.Entries.Any(entry =>
            entry.StoreEntryType switch
            {
                StoreEntryType.Item => store.ShouldProductBeDisplayed(entry.Id),
                StoreEntryType.Directory => store.ShouldDirectoryBeDisplayed(entry),
                _ => false,
            }
        );

    public static bool ShouldProductBeDisplayed(this StoreClient store, string productId) =>
        store.TryGetProduct(productId, out var product) && store.ShouldProductBeDisplayed(productId, product);

    /// <summary>A sold-out deal stays until it expires, unless its "hideWhenOutOfStock" says otherwise.</summary>
    public static bool ShouldProductBeDisplayed(this StoreClient store, string productId, StoreProductClient product)
    {
        if (product.PurchaseLimit is not { } limit || store.GetUsedCount(productId) < limit.Limit)
            return true;
        return product.ProductExpires && !product.GetMetaDataValueOrDefault<bool>("hideWhenOutOfStock");
    }

    /// <summary>The purchases that count against the product's limit.</summary>
    public static int GetUsedCount(this StoreClient store, string productId) =>
        store.TryGetCurrentRestrictedPurchaseLevel(productId, out var usedCount) ? usedCount : 0;
}
