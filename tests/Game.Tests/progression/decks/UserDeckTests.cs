public class UserDeckTests
{
    private static readonly CardAsset Hero = Card(12, CardAsset.Type.Hero);
    private static readonly CardAsset Slash = Card(7, CardAsset.Type.Attack);
    private static readonly CardAsset Salve = Card(9, CardAsset.Type.Defend);
    private static readonly CardAsset Storm = Card(5, CardAsset.Type.ComboAtt);

    [Fact]
    public void RefusesCardsBeyondItsLimits()
    {
        var deck = UserDeck.Empty();
        deck.TryAddCard(Hero).ShouldBeTrue();
        for (var copies = 0; copies < 3; copies++)
            deck.TryAddCard(Slash).ShouldBeTrue();
        deck.TryAddCard(Slash).ShouldBeFalse();
        deck.TryAddCard(Storm).ShouldBeTrue();
        deck.TryAddCard(Storm).ShouldBeFalse();
        deck.TryAddCard(
                new CardAsset
                {
                    id = 1,
                    frontFacingName = "Secret",
                    type = CardAsset.Type.Attack,
                    AIOnly = true,
                }
            )
            .ShouldBeFalse();
        deck.NumCards.ShouldBe(5);
        deck.NumAllowedComboCards.ShouldBe(5);
        deck.TryAddCard(Card(13, CardAsset.Type.Hero, CardTags.AllowsAdditionalCombo));
        deck.NumAllowedComboCards.ShouldBe(6);
    }

    [Fact]
    public void TheShareCodeFormatIsStable()
    {
        using var world = new World();
        using var current = world.Enter();
        CardsAsset.Use(world, new CardsAsset([], [Hero, Slash, Salve]));
        var deck = UserDeck.Empty();
        foreach (var card in (CardAsset[])[Hero, Salve, Slash, Slash, Slash])
            deck.TryAddCard(card);
        deck.DeckContentsToBase64().ShouldBe("DAAAAAcAAMAJAABA");

        var copy = UserDeck.Empty();
        copy.DeckContentsFromBase64("DAAAAAcAAMAJAABA");
        copy.DeckAndHero.ShouldBe([Hero, Slash, Slash, Slash, Salve]);
        copy.DeckContentsFromBase64("no code");
        copy.NumCards.ShouldBe(5);

        UserDeck.FromBase64EncodeString("DAAAAAcAAMAJAABA")!.FrontFacingName.ShouldBe("Card 12");
        UserDeck.FromBase64EncodeString("DAAAAAgAAMA=").ShouldBeNull("a card is unknown");
        UserDeck.FromBase64EncodeString("CAAAAAcAAMA=").ShouldBeNull("the hero is unknown");
        UserDeck.FromBase64EncodeString("AAAAAA==").ShouldBeNull();

        // 12, 8 (unknown) three times, 7 three times.
        new UserDeck("id", "stored", "DAAAAAgAAMAHAADA").DeckAndHero.ShouldBe([Hero, Slash, Slash, Slash]);
    }

    [Fact]
    public void ADeckThatNoServerStoresIsRefusedBeforeItIsUnpacked()
    {
        var cards = Enumerable.Range(1, DeckListServer.MaxListedCards).Select(static id => Card(id, CardAsset.Type.Hero)).ToArray();
        using var world = new World();
        using var current = world.Enter();
        CardsAsset.Use(world, new CardsAsset([], cards));

        SendAndReceive(cards).DeckAndHero.ShouldBe([cards[0], .. cards]);
        Should.Throw<InvalidDataException>(() => SendAndReceive([.. cards, .. cards, .. cards, .. cards, .. cards, .. cards]));

        static UserDeck SendAndReceive(CardAsset[] listed)
        {
            var numbers = listed.Select(static card => card.id | (1 << 30)).Prepend(listed[0].id);
            var writer = new NetworkWriter();
            new UserDeck("id", "name", Convert.ToBase64String([.. numbers.SelectMany(BitConverter.GetBytes)])).Serialise(writer);
            var deck = new UserDeck();
            deck.Deserialise(new NetworkReader(writer.AsArray(), writer.Position));
            return deck;
        }
    }

    private static CardAsset Card(int id, CardAsset.Type type, CardTags tags = 0) =>
        new()
        {
            id = id,
            frontFacingName = $"Card {id}",
            type = type,
            m_CardBehaviour = new() { m_Tags = tags },
        };
}
