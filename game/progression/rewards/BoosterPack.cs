using Tarvel.Infrastructure;

/// <summary>A pack of cards. The balance of its wallet counts the unopened ones.</summary>
public sealed class BoosterPack : CurrencyAsset;
