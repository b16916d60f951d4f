public class StoringTests
{
    [Fact]
    public void DiscardedCardsAreStored()
    {
        using var row = Row.Check(
            "me hand[Flame Salve Ash] buffs[It] | play Flame, play Salve, play Ash | me discard[Ash Salve]",
            """
            "type": "Buff", "effects": { "on": "OnCardDiscarded", "do": { "StoreCards": 3, "cardCategory": "Attack" } }
            """
        );
        row.Me.state.m_BuffsInPlay[0].CardStore.Select(static card => card.Name).ShouldBe(["Flame"]);
    }

    [Fact]
    public void ComboPaymentsAreStored()
    {
        using var row = Row.Check(
            "me hand[Blast Flame Ash Spark] buffs[It] | play Blast | me hand[Ash]",
            """
            "type": "Buff", "effects": { "on": { "PlayedCard": "Self", "cardType": "Combo" }, "do": { "StoreCards": 1, "comboPayment": true } }
            """
        );
        row.Me.state.m_BuffsInPlay[0].CardStore.Select(static card => card.Name).ShouldBe(["Flame"]);
        row.Me.state.m_Deck.ShouldContain(static card => card.Name == "Spark");
    }

    /// <summary>
    /// The limit is checked before the triggering card is stored, and not again for the cards that come with it.
    /// </summary>
    [Fact]
    public void AStoreMayEndOneCardAboveItsLimit()
    {
        using var row = Row.Check(
            "me hand[Flame Slash] buffs[Keep It]; foe hand[Pluck] | play Flame, play Slash, foe play Pluck -> Keep | me buffs[It] discard[]",
            """
            "type": "Buff", "effects": { "on": "OnCardDiscarded", "do": { "StoreCards": 2 } }
            """
        );
        row.Me.state.m_BuffsInPlay[0].CardStore.Select(static card => card.Name).ShouldBe(["Flame", "Slash", "Keep"]);
    }

    [Fact]
    public void StoredCardsHeal() =>
        Row.Check(
            "me 20 hand[Flame Slash Salve] buffs[It] | play Flame, play Slash, play Salve | me 28 discard[Salve Slash Flame]",
            """
            "type": "Buff", "effects": [
              { "on": "OnCardDiscarded", "do": { "StoreCards": 3, "cardCategory": "Attack" } },
              { "on": "Defended", "do": { "HealBasedOnStoredCards": 2 } }]
            """
        );
}
