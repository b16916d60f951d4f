namespace Tarvel.Infrastructure;

/// <summary>The products that one player is offered, by id.</summary>
public sealed class SyncStoreProductsServer() : SyncDictionary<string, StoreProductServer>(true);
