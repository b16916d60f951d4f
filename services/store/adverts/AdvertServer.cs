namespace Tarvel.Infrastructure;

/// <summary>Sends the adverts to every client. A server has one, on the <see cref="AdvertEntity"/>.</summary>
[NetworkSyncId("Adverts")]
public sealed class AdvertServer : NetworkBehaviour
{
    private readonly SyncAdverts _adverts = new(isServer: true);

    public void OnAdvertAdded(string advertId, Advert advert) => _adverts[advertId] = advert;

    public void OnAdvertModified(string advertId, Advert advert) => _adverts[advertId] = advert;

    public void OnAdvertRemoved(string advertId) => _adverts.Remove(advertId);

    protected override void OnCreated() => AdvertConfigManager.Instance.RegisterAdvertServer(this);
}
