namespace Tarvel.Infrastructure;

/// <summary>The mirror of <see cref="InAppCurrenciesServer"/>.</summary>
public sealed class InAppCurrenciesClient() : SyncDictionary<string, InAppCurrencyClient>(false);
