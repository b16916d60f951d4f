namespace Tarvel.Infrastructure;

/// <summary>The mirror of <see cref="SyncStoreProductsServer"/>.</summary>
public sealed class SyncStoreProductsClient() : SyncDictionary<string, StoreProductClient>(false);
