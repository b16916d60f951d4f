using Tarvel.Infrastructure;

/// <summary>The price of a product in one currency, with the usual price struck through during an offer.</summary>
public sealed class StoreItemPriceUI
{
    private readonly PriceView view = new();

    /// <param name="height">Of the currency's icon.</param>
    public StoreItemPriceUI(float height)
    {
        Object = Kit.Price(Rects.Center(0, height), view);
        view.Amount.Font = World.Current.Get<Lettering>().Titles;
        view.Amount.Size = height * 0.9f;
        view.Amount.Style = Lettering.Shadow;
    }

    public SceneObject Object { get; }

    public float Width => view.Width;

    /// <summary>Returns false, and changes nothing, if the product is not sold for this currency.</summary>
    public bool UpdateCurrencyData(CurrencyAsset currency, Sprite icon, StoreProduct product, StoreOffer? offer)
    {
        if (!product.TryGetBasePrice(currency, out var basePrice))
            return false;
        if (offer is not null && offer.TryGetOfferPrice(currency, out var offerPrice))
            view.Show(icon, offerPrice, formerAmount: basePrice);
        else
            view.Show(icon, basePrice);
        return true;
    }
}
