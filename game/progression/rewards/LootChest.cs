using Tarvel.Infrastructure;

/// <summary>A chest of mixed rewards. The balance of its wallet counts the unopened ones.</summary>
public sealed class LootChest : CurrencyAsset;
