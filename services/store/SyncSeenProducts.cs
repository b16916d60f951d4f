namespace Tarvel.Infrastructure;

/// <summary>The ids of the products that a player has seen with their present offer and window.</summary>
public sealed class SyncSeenProducts(bool isServer) : SyncSet<string>(isServer);
