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
        shell.Press("add");
        visitor.Wait(1);
        visitor.TakePicture("product");
        //TEMP
        shell.Press("Buy");
        visitor.Wait(1);
        visitor.TakePicture("bought");
        shell.Press("OK");
        shell.Press("Boosters");
        visitor.Wait(1);
        visitor.TakePicture("boosters");
        shell.Press("Dread Booster");
        visitor.Wait(1);
        visitor.TakePicture("booster");
        shell.Open<ClientMainMenuUI>();
        visitor.Wait(1);
        visitor.TakePicture("menu");
        shell.UI.ShowOverlay<ClientBecomeAVipOverlay>();
        visitor.Wait(1);
        visitor.TakePicture("vip");
    }
}
