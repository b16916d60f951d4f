using Tarvel.Infrastructure;

/// <summary>A player's way from a purchase to a deck, and through a crash of the server.</summary>
public abstract class CollectionJourneyTests(bool usesBackend)
{
    [Fact]
    public void PurchasesCraftedCardsAndDecksSurviveAKilledServer()
    {
        using var cluster = new TestCluster();
        if (usesBackend)
            cluster.StartBackend();
        var server = cluster.StartServer(PlayerProgressExt.OmitGoals);
        var ada = cluster.StartPlayer(server, "Ada");
        var deck = ada.GiveDeck("Mountain");
        ada.Give("basiccurrency", 3000);
        cluster.StepUntil(() => ada.Half<StoreClient>().StoreLayout is not null);

        ada.Buy("welcome-bundle", "basiccurrency", price: 150).ShouldBe(PurchaseStoreProductResult.Success);
        ada.Buy("booster-mountain", "basiccurrency", price: 120, quantity: 20).ShouldBe(PurchaseStoreProductResult.Success);
        var rewards = Enumerable.Range(0, 20).SelectMany(_ => ada.Open("booster-mountain")).ToArray();
        var dust = rewards.Sum(static reward => reward.overflowQuantity);
        dust.ShouldBeGreaterThan(0);
        ada.Credit("craftingcurrency").ShouldBe(dust);

        var library = ada.Half<CardLibraryClient>();
        var wanted = ada.Get(() =>
            CardsAsset.Instance.AllCards.First(card =>
                card is { IsAction: true, rarity: CardAsset.Rarity.Common } && !library.OwnsCard(card.id)
            )
        );
        deck.TryRemoveCard(deck.Deck.First(static card => card.IsAction)).ShouldBeTrue();
        deck.TryAddCard(wanted).ShouldBeTrue();
        ada.Submit(deck).ShouldBe(DeckConstructionError.None);
        ada.Half<DeckListClient>().HasAnyValidDecks().ShouldBeFalse();
        ada.Craft(wanted.id).ShouldBeTrue();
        ada.Half<DeckListClient>().HasAnyValidDecks().ShouldBeTrue();

        var before = Describe(ada);
        cluster.Advance(seconds: 1);
        server.Kill();
        server.Start();
        cluster.StepUntil(() => !ada.Client.IsLoggedIn);
        ada.LogIn();
        cluster.StepUntil(() => ada.Half<StoreClient>().StoreLayout is not null);

        Describe(ada).ShouldBe(before);
        ada.Credit("basiccurrency").ShouldBe(450);
        ada.Buy("welcome-bundle", "basiccurrency", price: 150).ShouldBe(PurchaseStoreProductResult.FailedPurchaseLimitReached);
        var adverts = ada.Client.NetworkClient!.GetNetworkEntitiesOfType<AdvertClient>().ShouldHaveSingleItem();
        adverts.TryGetAdvert("mainMenu", out var advert).ShouldBeTrue();
        advert.GetImageUrl("fr").ShouldBe("sprite://advert-boosters");
    }

    private static List<string> Describe(TestGameClient player) =>
        player.Get<List<string>>(() =>
            [
                .. PayoutCatalog
                    .Instance.GetAssetsOfType<CurrencyAsset>()
                    .Select(currency => $"{currency} {player.Half<InventoryClient>().GetCredit(currency)}"),
                .. CardsAsset.Instance.AllCards.Select(card => $"{card} {player.Half<CardLibraryClient>().GetNumCopies(card.id)}"),
                .. player
                    .Half<DeckListClient>()
                    .AllDecks.Select(static deck => $"{deck.Id} {deck.FrontFacingName} {deck.DeckContentsToBase64()}"),
                .. player.Half<NewItemTrackerClient>().GetNewItems("collections").Order(),
            ]
        );

    public sealed class WithMocks() : CollectionJourneyTests(usesBackend: false);

    public sealed class WithBackend() : CollectionJourneyTests(usesBackend: true);
}
