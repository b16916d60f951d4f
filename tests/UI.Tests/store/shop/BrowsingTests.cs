/*
 * Drives the store as a player would, by button captions and Escape, and checks what the screens
 * show. Catalogue and advert changes are made while the client runs, and a short wait follows so
 * that the screen can take them in. Steps back go through GoBack and adverts through SetAdverts,
 * which replaces the whole advert configuration on the server.
 */
using Tarvel.Infrastructure;

public class BrowsingTests : StoreTest
{
    [Fact]
    public void BackClimbsTheDirectoriesAndAProductThatWasOpenedIsSeen()
    {
        var store = OpenStore();
        FindTile("boosters")!.GetInChildren<UIUnseenBadge>()!.BadgeCount.ShouldBe(7);
        Shell.Press("Boosters");
        Shell.Press("Dread Booster");
        Shell.WaitFor<ClientBuyStoreProductUI>();

        // Three steps back undo the path: product to "Boosters", "Boosters" to the top level, top
        // level to the main menu.
        GoBack();
        store.PageTitle.ShouldBe("Boosters");
        GoBack();
        // One product was opened, so the directory's unseen count falls from 7 to 6.
        FindTile("boosters")!.GetInChildren<UIUnseenBadge>()!.BadgeCount.ShouldBe(6);
        GoBack();
        Shell.UI.CurrentScreen.ShouldBeOfType<ClientMainMenuUI>();
    }

    [Fact]
    public void ADirectoryThatLosesItsProductsGivesWayToTheTopLevel()
    {
        var store = OpenStore();
        Shell.Press("Decks");
        Shell.Wait(0.5);
        // ToList copies the matches first, because removing properties while Properties() is being
        // enumerated would break the loop.
        EditProducts(static products =>
            products.Properties().Where(static it => it.Name.StartsWith("deck-")).ToList().ForEach(static it => it.Remove())
        );
        Shell.Wait(0.5);

        store.PageTitle.ShouldBe("Store");
        FindTile("decks").ShouldBeNull();
    }

    [Fact]
    public void AnEmptyStoreIsUnavailable()
    {
        EditProducts(static products => products.RemoveAll());
        Shell.Press("Store");
        Shell.WaitForDialog("Store Unavailable");
        Shell.Press("OK");
        Shell.WaitFor<ClientMainMenuUI>();
    }

    [Fact]
    public void TheTimerRunsToTheEndOfTheOfferAndThenOfTheProduct()
    {
        OpenStore();
        Shell.Shows("6d 23:59:").ShouldBeTrue();
        Shell.Shows("450".StrikeThrough()).ShouldBeTrue();

        // With no offer left, the countdown turns from the offer's end (under 7 days) to the
        // product's (under 31 days), and the struck-out 450 goes with the offer.
        EditProduct("bundle-astral", "offers", "[]");
        Shell.Wait(0.5);
        Shell.Shows("30d 23:59:").ShouldBeTrue();
        Shell.Shows("450".StrikeThrough()).ShouldBeFalse();
    }

    [Theory]
    [InlineData("product", "booster", true, false)]
    [InlineData("product", "nothing", false, false)]
    [InlineData("url", "https://example.org/news", false, true)]
    [InlineData("url", "file:///bin/sh", false, false)]
    [InlineData("video", "https://example.org/news", false, false)]
    public void AnAdvertLeadsToItsTarget(string targetType, string targetId, bool opensProduct, bool opensPage)
    {
        SetAdverts(
            $$"""{ "mainMenu": { "targetType": "{{targetType}}", "targetId": "{{targetId}}", "imageUrl": { "en": "sprite://advert-vip" } } }"""
        );
        Shell.Press("Advert");
        Shell.Wait(1);

        (Shell.UI.CurrentScreen is ClientBuyStoreProductUI).ShouldBe(opensProduct);
        Shell.World.Get<Platform>().OpenedAddresses.Count.ShouldBe(opensPage ? 1 : 0);
        // An unknown product is answered with a message; a file address or the "video" type opens
        // neither a product nor a page.
        Shell.Shows("Product Unavailable").ShouldBe(targetId == "nothing");
    }

    [Fact]
    public void AnAdvertWorksAfterAReconnectionAndGoesWhenItIsRemoved()
    {
        Shell.CutConnection();
        Shell.WaitUntil(() => Player.Client.IsLoggedIn);
        Shell.Press("Advert");
        Shell.WaitFor<ClientBuyStoreProductUI>();
        GoBack();

        SetAdverts("{}");
        Shell.FindPressable().ShouldNotContain(static control => control.Object.Name == "Advert");
    }

    private void SetAdverts(string json)
    {
        Shell.Server.Do(() =>
            AdvertConfigManager.Instance.Config = Json.ParseObject($$"""{ "adverts": {{json}} }""").ToObject<AdvertConfig>()
        );
        Shell.Wait(0.2);
    }

    private void GoBack()
    {
        Shell.Type(Key.Escape);
        Shell.Wait(0.5);
    }
}
