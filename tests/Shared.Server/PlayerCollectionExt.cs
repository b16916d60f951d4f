/// <summary>Gives a test's player things to own, and reads what their client sees of them.</summary>
public static class PlayerCollectionExt
{
    public static T Payout<T>(this TestProcess process, string payoutId)
        where T : PayoutAsset => process.Get(() => (T)PayoutCatalog.Instance[payoutId]);

    /// <summary>Grants a currency or an unlock, and steps until the client has it.</summary>
    public static void Give(this TestGameClient player, string payoutId, int quantity = 1)
    {
        player.DoOnServer<InventoryServer>(inventory => inventory.Grant(PayoutCatalog.Instance[payoutId], quantity));
        player.Cluster.Step(frames: 2);
    }

    /// <summary>Grants the cards of an authored deck, and returns the playable deck that the client has submitted with them.</summary>
    public static UserDeck GiveDeck(this TestGameClient player, string authoredDeckId)
    {
        player.DoOnServer<CardLibraryServer>(library =>
        {
            foreach (var card in FindDeck(authoredDeckId).DeckAndHero.Where(library.CanAddDigitalCopy))
                library.AddDigitalCopy(card);
        });
        var deck = player.Get(() => UserDeck.FromDeck(FindDeck(authoredDeckId)));
        player.Submit(deck);
        return deck;
    }

    /// <summary>Grants as many digital copies of each card as can be owned.</summary>
    /// <param name="includes">Null for all cards.</param>
    public static void GiveCards(this TestGameClient player, Func<CardAsset, bool>? includes = null)
    {
        player.DoOnServer<CardLibraryServer>(library =>
        {
            foreach (var card in CardsAsset.Instance.AllCards.Where(card => card.IsCollectable() && includes?.Invoke(card) != false))
            {
                while (library.CanAddDigitalCopy(card))
                    library.AddDigitalCopy(card);
            }
        });
        player.Cluster.Step(frames: 2);
    }

    public static DeckConstructionError Submit(this TestGameClient player, UserDeck deck) =>
        player.Call<DeckConstructionError>(done => player.Half<DeckListClient>().SubmitDeck(deck, done));

    public static List<Reward> Open(this TestGameClient player, string payoutId) =>
        player.Call<List<Reward>>(done => player.Half<InventoryClient>().OpenPayout((CurrencyAsset)PayoutCatalog.Instance[payoutId], done));

    /// <summary>Sends a purchase, and steps until the client has the answer and the new state.</summary>
    public static PurchaseStoreProductResult Buy(
        this TestGameClient player,
        string productId,
        string currencyId,
        int price,
        int quantity = 1
    )
    {
        var currency = player.Payout<CurrencyAsset>(currencyId);
        var result = player.Call<PurchaseStoreProductResult>(done =>
            player.Half<StoreClient>().PurchaseStoreProduct(productId, currency, price, quantity, done)
        );
        player.Cluster.Step(frames: 2);
        return result;
    }

    public static bool Craft(this TestGameClient player, int cardId) =>
        player.Call<bool>(done => player.Half<CardLibraryClient>().CraftCard(cardId, done));

    public static int Credit(this TestGameClient player, string payoutId) =>
        player.Half<InventoryClient>().GetCredit(player.Payout<CurrencyAsset>(payoutId));

    private static DeckAsset FindDeck(string id) => CardsAsset.Instance.First(deck => deck.Id == id);
}
