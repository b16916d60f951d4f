using Tarvel.Infrastructure;

namespace Gallery;

/// <summary>The store, and buying the bundle of the month.</summary>
internal sealed class StoreScreens : ClientPage
{
    public override void Open(TestShell shell)
    {
        shell.StartAtMainMenu(static player =>
        {
            player.Give("basiccurrency", 12450);
            player.Give("premiumcurrency", 120);
        });

        // The daily deal is drawn at random.
        shell.Server.Do(static () =>
        {
            var manager = StoreConfigManager.Instance;
            var products = manager.Config!.Products.Where(static product => !product.Key.StartsWith("deal-", StringComparison.Ordinal));
            manager.Config = new StoreConfig { Layout = manager.Config.Layout, Products = new(products) };
        });
        shell.Press("Store");
        shell.WaitFor<ClientStoreUI>();
    }

    public override void Visit(TestShell shell, Visitor visitor)
    {
        shell.Hover(Vector2.Zero);
        visitor.Wait(1);
        visitor.TakePicture();

        shell.Press("Astral Bundle");
        shell.WaitFor<ClientBuyStoreProductUI>();
        shell.Press("More");
        shell.Hover(Vector2.Zero);
        visitor.Wait(1);
        visitor.TakePicture("product");
    }
}
