namespace Tarvel.Infrastructure;

/// <summary>The payout ids of the unlocks that a player owns.</summary>
public sealed class SyncUnlocks(bool isServer) : SyncSet<string>(isServer);
