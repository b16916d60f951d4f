using Tarvel.Infrastructure;

public sealed class AIDeckCreatorTests : IDisposable
{
    private readonly World world = new(randomSeed: 1);
    private readonly IDisposable current;
    private readonly List<string> complaints = [];

    public AIDeckCreatorTests()
    {
        current = world.Enter();
        world.Log.Written += (type, text, _) =>
        {
            if (type != LogType.Log)
                complaints.Add(text);
        };
    }

    public void Dispose()
    {
        current.Dispose();
        world.Dispose();
    }

    [Fact]
    public void EveryNewDeckIsComplete()
    {
        var creator = AIDeckCreator.Instance;
        var heroes = new HashSet<CardAsset>();
        for (var i = 0; i < 2000; i++)
        {
            creator.TryGenerateAIDeck(out var deck).ShouldBeTrue(string.Join('\n', complaints));
            heroes.Add(deck!.Hero);
            deck.NumCards.ShouldBe(deck.NumAllowedCards);
            deck.Deck.GroupBy(static card => card)
                .ShouldAllBe(static copies => copies.Key.AllowedInUserDeck() && copies.Count() <= (copies.Key.IsCombo ? 1 : 3));
            deck.Deck.Where(static card => card.IsAction)
                .ShouldAllBe(card => card.element == Element.Unaligned || deck.Hero.ElementMatches(card.element));
        }
        heroes.Count.ShouldBeGreaterThan(10);
        complaints.ShouldBeEmpty();
    }

    [Theory]
    [InlineData(1, 0, 0, typeof(DeckAsset))]
    [InlineData(0, 1, 0, typeof(UserDeck))]
    [InlineData(0, 0, 1, typeof(UserDeck))]
    public void WeightsDecideADecksSource(float starter, float played, float made, Type kind)
    {
        var cards = CardsAsset.Instance;
        var given = World.Current.Resources.Get<AIDeckTables>()!;
        var tables = new AIDeckTables
        {
            starterDecks = [cards[0]],
            starterDeckWeight = starter,
            recentlyPlayedDeckWeight = played,
            newDeckWeight = made,
            unalignedCards = given.unalignedCards,
            basicElementCards = given.basicElementCards,
            basicElementCardsWithoutPremium = given.basicElementCardsWithoutPremium,
            aiDeckCoreTable = given.aiDeckCoreTable,
            unalignedActionCardsTable = given.unalignedActionCardsTable,
            perElementActionCardsTable = given.perElementActionCardsTable,
            perOrderComboCardsTable = given.perOrderComboCardsTable,
            perHeroComboCardsTable = given.perHeroComboCardsTable,
        };
        var creator = new AIDeckCreator { Tables = tables };
        world.Add(new SceneObject { Components = [creator] });
        creator.TryAddRecentlyUsedDeck(new ProfileId("User", "ada"), UserDeck.FromDeck(cards[1])).ShouldBeTrue();
        creator.GetRandomDeck(static _ => true).ShouldBeOfType(kind);
    }

    [Fact]
    public void APlayersDeckIsUsedOnceAndNeverAgainstItsOwner()
    {
        var ada = new ProfileId("User", "ada");
        var bob = new ProfileId("User", "bob");
        var creator = AIDeckCreator.Instance;
        creator.TryAddRecentlyUsedDeck(ada, UserDeck.FromDeck(CardsAsset.Instance[0]));
        creator.TryTakeRandomRecentlyUsedPlayerDeck(deck => deck.Owner != ada, out _).ShouldBeFalse();
        creator.TryTakeRandomRecentlyUsedPlayerDeck(deck => deck.Owner != bob, out var taken).ShouldBeTrue();
        taken!.Hero.ShouldBe(CardsAsset.Instance[0].Hero);
        creator.TryTakeRandomRecentlyUsedPlayerDeck(static _ => true, out _).ShouldBeFalse();
    }

    [Fact]
    public void ATableInsideItselfIsRefused()
    {
        var outer = new RewardTable("Outer");
        outer.entries = [new() { list = new RewardTable("Inner") { entries = [new() { list = outer }] } }];
        AIDeckCreator.Instance.ValidateRewardTable(outer, true).ShouldBeFalse();
        complaints.ShouldHaveSingleItem().ShouldEndWith("Reward table Outer is referenced from itself via Outer, Inner");
    }

    [Fact]
    public void EveryOrderHasItsOpponentAndItsPlaymat()
    {
        for (var order = Order.Astral; order <= Order.Tech; order++)
        {
            AIOpponentDecks.Instance.TryGetDeck(order)!.Deck.Hero.order1.ShouldBe(order);
            AIPlaymats.Instance.GetOrderPlaymat(order).order.ShouldBe(order);
        }
        AIPlaymats.Instance.GetRandomAsset().ShouldNotBeNull();
        AICardBacks.Instance.GetRandomAsset().ShouldNotBeNull();
        complaints.ShouldBeEmpty();
    }
}
