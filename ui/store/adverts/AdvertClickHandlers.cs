using Tarvel.Infrastructure;

/// <summary>Registers what a click on an advert does: it opens a product, or a web page.</summary>
public sealed class AdvertClickHandlers : ClientUIController
{
    protected override void OnStarted() => this.WhileAlive.FollowAdverts(static (advertClient, _) => Initialise(advertClient));

    private static void Initialise(AdvertClient advertClient)
    {
        advertClient.RegisterClickHandler("product", OpenProduct);
        advertClient.RegisterClickHandler("url", OpenWebPage);
    }

    private static void OpenProduct(string targetType, string targetId)
    {
        if (!ClientBuyStoreProductUI.TryOpen(targetId))
            PopupDialog.ShowDialogOneButton(
                "Product Unavailable",
                "Sorry, this product is not currently available.  Please try again later",
                "OK"
            );
    }

    private static void OpenWebPage(string targetType, string targetId) => World.Current.Get<Platform>().OpenWebAddress(targetId);
}
