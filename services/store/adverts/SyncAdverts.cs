namespace Tarvel.Infrastructure;

/// <summary>The adverts by their location id.</summary>
public sealed class SyncAdverts(bool isServer) : SyncDictionary<string, Advert>(isServer);
