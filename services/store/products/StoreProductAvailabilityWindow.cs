namespace Tarvel.Infrastructure;

/// <summary>A time during which a product is on sale.</summary>
public sealed class StoreProductAvailabilityWindow : StorePeriod;
