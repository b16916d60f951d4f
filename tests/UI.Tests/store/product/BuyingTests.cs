using Tarvel.Infrastructure;
using static Tarvel.Infrastructure.PurchaseStoreProductResult;

public class BuyingTests : StoreTest
{
    public BuyingTests() => Player.Give(Coins, 2000);

    [Theory]
    [InlineData(FailedNoLongerAvailable, "no longer available for purchase")]
    [InlineData(FailedPriceChanged, "the price of that item has changed")]
    [InlineData(FailedNotEnoughCredit, "you do not have enough credit")]
    [InlineData(FailedPurchaseLimitReached, "reached the purchase limit")]
    [InlineData(FailedError, "something went wrong with your purchase")]
    public void ARefusalIsExplained(PurchaseStoreProductResult result, string words)
    {
        OpenProduct("bundle-astral");
        var buy = (Button)Shell.Find("Buy");

        // Each of these reaches the server first, while the screen still shows the old state.
        if (result == FailedNoLongerAvailable)
            EditProducts(static products => products.Remove("bundle-astral"));
        else if (result == FailedPriceChanged)
            EditProduct("bundle-astral", "offers", "[]");
        else if (result == FailedNotEnoughCredit)
            Spend(Coins, 1999);
        else if (result == FailedError)
            EditProduct("bundle-astral", "basePrice", """{ "premiumcurrency": 90 }""");
        else if (result == FailedPurchaseLimitReached)
            Player
                .Half<StoreClient>()
                .PurchaseStoreProduct("bundle-astral", ProgressionConfig.Instance.basicCurrency, 360, 3, static _ => { });
        buy.Click();

        Shell.WaitForDialog("Purchase failed");
        Shell.Dialog.Body.ShouldContain(words);
        Shell.Press("OK");
        Shell.Wait(1);
        Shell.Dialog.IsShown.ShouldBeFalse();
        Shell.UI.TranslucentLoadingScreen.IsShown.ShouldBeFalse();
        (Shell.UI.CurrentScreen is ClientBuyStoreProductUI).ShouldBe(result != FailedNoLongerAvailable);
    }

    [Theory]
    [InlineData(true, "Connection lost")]
    [InlineData(false, "The server did not answer")]
    public void APurchaseWithoutAReplyMayHaveGoneThrough(bool losesConnection, string title)
    {
        Shell.FailsOnErrors = false;
        OpenProduct("booster");
        Player.DoOnServer<InventoryServer>(static inventory =>
        {
            inventory.TryGetInAppCurrency((CurrencyAsset)PayoutCatalog.Instance["booster"], out var wallet);
            wallet!.OnModified += static () => throw new InvalidOperationException("The booster is there, but the reply is not sent.");
        });

        Shell.Press("Buy");
        Shell.Wait(0.5);
        if (losesConnection)
            Shell.CutConnection();
        else
            Shell.Cluster.Advance(Subscriptions.ReplyTimeoutSeconds);

        Shell.WaitForDialog(title);
        Shell.Dialog.Body.ShouldContain("may have gone through");
        Shell.Press("OK");
        Shell.WaitUntil(static () => LocalPlayer.IsOnline);
        Player.Credit("booster").ShouldBe(1);
        if (losesConnection)
            return;
        Shell.Press("Buy");
        Shell.WaitUntil(() => Player.Credit("booster") == 2);
    }

    [Fact]
    public void AfterARefusalTheNewPriceCanBePaid()
    {
        OpenProduct("bundle-astral");
        var buy = (Button)Shell.Find("Buy");
        EditProduct("bundle-astral", "offers", "[]");
        buy.Click();
        Shell.WaitForDialog("Purchase failed");
        Shell.Press("OK");

        Shell.Press("Buy");

        Shell.WaitUntil(() => Player.Credit(Coins) == 2000 - 450);
    }

    [Fact]
    public void TheSecondPriceIsPaidInItsOwnCurrencyForOnePieceAtFirst()
    {
        OpenProduct("booster");
        Shell.Press("More");
        OpenProduct("bundle-astral");
        BuyButtons().Count.ShouldBe(1);

        Player.Give(Shards, 1000);
        Shell.Press(BuyButtons()[1].Object);
        Shell.Wait(1);

        Shell.Shows("Transaction Complete!").ShouldBeTrue();
        Player.Credit(Coins).ShouldBe(2000);
        Player.Credit("booster-astral").ShouldBe(4);

        List<Control> BuyButtons() => Shell.FindPressable().FindAll(static control => control.Object.Name == "Buy");
    }

    [Fact]
    public void ADoubleClickBuysOnce()
    {
        OpenProduct("booster");
        var buy = Shell.Find("Buy").Object;
        Shell.Server.IsFrozen = true;
        Shell.Press(buy);
        Shell.UI.TranslucentLoadingScreen.IsShown.ShouldBeTrue();
        Shell.Press(buy);
        Shell.Server.IsFrozen = false;
        Shell.Wait(1);

        Shell.Shows("Transaction Complete!").ShouldBeTrue();
        Player.Credit("booster").ShouldBe(1);

        Shell.Type(Key.Escape);
        Shell.Press(buy);
        Shell.WaitUntil(() => Player.Credit("booster") == 2);
    }

    [Fact]
    public void AnUnlockIsBoughtOnceAndThenShownAsOwned()
    {
        OpenStore();
        OpenProduct("vip");
        Shell.FindPressable().ShouldNotContain(static control => control.Object.Name == "More");
        Shell.Press("Buy");
        Shell.Wait(1);
        Shell.Type(Key.Escape);
        Shell.Shows("Owned").ShouldBeTrue();

        Shell.Type(Key.Escape);
        Shell.WaitFor<ClientStoreUI>();
        FindTile("vip")!.GetAllInChildren<Label>().ShouldContain(static label => label.Text == "OWNED");
    }

    [Fact]
    public void BuyingTheLastOneLeadsBackToAStoreWithoutIt()
    {
        const string productId = "welcome-bundle";
        OpenStore();
        OpenProduct(productId);
        Shell.Press("Buy");
        Shell.Wait(1);
        Shell.Dialog.IsShown.ShouldBeFalse();
        Shell.Press("OK");
        Shell.Wait(1);

        Shell.UI.CurrentScreen.ShouldBeOfType<ClientStoreUI>();
        FindTile(productId).ShouldBeNull();
    }

    [Fact]
    public void TheQuantityStopsAtTheLimitAndASoldOutDealStays()
    {
        EditProduct("bundle-astral", "metaData", "{}");
        OpenStore();
        Shell.Press("Astral Bundle");
        var plus = Shell.Find("More").Object;
        for (var press = 0; press < 5; press++)
            Shell.Press(plus);
        Shell.Shows("x 3").ShouldBeTrue();
        Shell.Press("Fewer");
        Shell.Shows("x 2").ShouldBeTrue();
        Shell.Press(plus);
        Shell.Shows("Not enough").ShouldBeTrue("the price in Shards");
        Shell.Press("Buy");
        Shell.Wait(1);
        Shell.Press("OK");

        Shell.Press("Astral Bundle");
        Shell.WaitFor<ClientBuyStoreProductUI>();
        Shell.Shows("Sold out").ShouldBeTrue();
        Shell.Shows("0 left").ShouldBeTrue();
        Player.Credit(Coins).ShouldBe(2000 - 3 * 360);
    }

    [Fact]
    public void ARefusedProductDoesNotReplaceTheOneShown()
    {
        OpenProduct("booster");
        ClientBuyStoreProductUI.TryOpen("bundle-dread").ShouldBeFalse();
        Shell.Press("Pack contents");
        Shell.Shows("at least one of them Rare").ShouldBeTrue();
        Shell.Wait(0.5);
        Shell.Press("OK");
        Shell.Press("Buy");
        Shell.Wait(1);
        Player.Credit("booster").ShouldBe(1);
    }

    [Fact]
    public void AProductThatIsWithdrawnSaysSoAndLeaves()
    {
        OpenProduct("booster");
        EditProducts(static products => products.Remove("booster"));
        Shell.WaitForDialog("No longer available");
        Shell.Press("OK");
        Shell.WaitFor<ClientMainMenuUI>();
    }

    [Fact]
    public void AProductThatIsWithdrawnAfterThePlayerHasLeftInterruptsNothing()
    {
        OpenProduct("booster");
        var library = Shell.Open<ClientDeckBuilderUI>();

        EditProducts(static products => products.RemoveAll());
        Shell.Wait(1);

        Shell.Dialog.IsShown.ShouldBeFalse();
        Shell.UI.CurrentScreen.ShouldBe(library);
    }
}
