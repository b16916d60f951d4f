namespace Tarvel.Infrastructure;

/// <summary>For each product with a limit, the number of bought items that count against it now.</summary>
public sealed class SyncPurchaseLevels(bool isServer) : SyncDictionary<string, int>(isServer);
