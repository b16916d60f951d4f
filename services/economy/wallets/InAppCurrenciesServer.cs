namespace Tarvel.Infrastructure;

/// <summary>A player's wallets, by the payout id of their currency.</summary>
public sealed class InAppCurrenciesServer() : SyncDictionary<string, InAppCurrencyServer>(true);
