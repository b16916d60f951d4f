public class MovingTests
{
    [Theory]
    [InlineData(
        """{ "MoveCards": "all", "moveFrom": "Deck", "moveTo": "Hand", "element": "Fire" }""",
        "me hand[It] deck[Flame Moss Spark] | play It | me hand[Flame Spark] deck[Moss]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Discard", "moveTo": "Hand" }""",
        "me hand[It] discard[Flame Moss] | play It -> Moss | me hand[Moss] discard[It Flame]"
    )]
    [InlineData(
        """{ "MoveCards": 2, "moveFrom": "LastDiscarded", "moveTo": "Hand" }""",
        "me hand[It] discard[Ash Flame Moss] | play It | me hand[Flame] discard[It Ash Moss]"
    )]
    [InlineData(
        """{ "MoveCards": 5, "moveFrom": "HandOrDiscard", "moveTo": "Deck" }""",
        "me hand[It] deck[] discard[Flame] | play It | me deck[Flame] discard[It]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "HandOrDeck", "moveTo": "Discard" }""",
        "me hand[It Spark] deck[Flame Moss] | play It -> Moss | me hand[Spark] deck[Flame] discard[It Moss]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Hand", "moveTo": "TopOfDeck", "target": "Enemy", "mover": "Enemy" }""",
        "me hand[It]; foe hand[Flame Spark] deck[Moss] | play It -> Spark | foe hand[Flame] deck[Spark Moss]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Hand", "moveTo": "BottomOfDeck" }""",
        "me hand[It Flame] deck[Moss] | play It | me hand[] deck[Moss Flame]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Discard", "moveTo": "BottomOfDiscard" }""",
        "me hand[It] discard[Flame Moss] | play It -> Flame | me discard[It Moss Flame]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Discard", "moveTo": "Items", "cardCategory": "Item" }""",
        "me hand[It] discard[Ring] | play It | me items[Ring] discard[It]"
    )]
    [InlineData(
        """{ "MoveCards": 1, "moveFrom": "Deck", "moveTo": "Hand", "element": "Choice" }""",
        "me hand[It] deck[Flame Leaf] | play It -> Storm_Water | me hand[Leaf] deck[Flame]"
    )]
    [InlineData(
        """{ "MoveCards": 3, "moveFrom": "PlayedThisTurn", "moveTo": "Hand" }""",
        "me hand[Flame Ring Moss It] | play Flame, play Ring, play Moss, play It | me hand[Flame Ring Moss] items[] buffs[] discard[It]"
    )]
    public void CardsChangeZones(string it, string row) => Row.Check(row, it);

    [Theory]
    [InlineData(
        """{ "MoveBuffsIntoPlay": 1, "moveFrom": "Deck" }""",
        "me hand[It] deck[Flame Moss] | play It | me buffs[Moss] deck[Flame]"
    )]
    [InlineData(
        """{ "MoveBuffsIntoPlay": 2, "moveFrom": "LastDiscarded" }""",
        "me hand[It] discard[Cinder Moss Leaf] | play It | me buffs[Moss] discard[It Cinder Leaf]"
    )]
    [InlineData(
        """{ "MoveBuffsIntoPlay": 1, "moveFrom": "Discard", "buffTarget": "Enemy" }""",
        "me hand[It] buffs[Ember] discard[Moss Leaf]; foe buffs[Moss Moss] | play It -> Leaf | me buffs[Ember Leaf]"
    )]
    [InlineData(
        """{ "MoveBuffsIntoPlay": 9, "moveFrom": "HandOrDeck", "onlyValidBuffs": true, "differentBuffs": true }""",
        "me hand[It Moss Moss Gale] deck[Ember] | play It | me hand[Moss Gale] deck[Ember] buffs[Moss]"
    )] // all of one zone, as the board lets them be picked
    [InlineData(
        """{ "MoveBuffsInPlayTo": 1, "moveTo": "Hand", "target": "Enemy" }""",
        "me hand[It]; foe buffs[Moss Leaf] | play It -> Leaf | foe hand[Leaf] buffs[Moss]"
    )]
    [InlineData(
        """{ "MoveItemsToDeck": 1, "target": "Enemy" }""",
        "me hand[It]; foe items[Ring Sling] deck[] | play It -> Sling | foe items[Ring] deck[Sling]"
    )]
    [InlineData(
        """{ "MoveLastDiscardedCombosToHand": 2 }""",
        "me hand[It] discard[Pyre Flame Blast Blast] | play It | me hand[Blast] discard[It Pyre Flame Blast]"
    )]
    public void BuffsItemsAndCombosChangeZones(string it, string row) => Row.Check(row, it);

    [Theory]
    [InlineData(
        """{ "on": { "OnCardResolved": "Fire" }, "do": "MoveTriggeringCardToHand" }""",
        "me hand[Flame] buffs[It] | play Flame | me hand[Flame] discard[]"
    )]
    [InlineData(
        """{ "on": "OnCardDiscarded", "do": "MoveTriggeringCardToHand" }""",
        "me hand[Ash] buffs[It] | play Ash | me hand[] discard[Ash]"
    )]
    [InlineData(
        """{ "on": "PostPlayedCard", "do": "MoveTriggeringCardToHand" }""",
        "me hand[Moss] buffs[It] | play Moss | me hand[Moss] buffs[It]"
    )]
    [InlineData(
        """{ "on": "PlayedCard", "do": "MoveTriggeringCardToHand" }""",
        "me hand[Moss] buffs[It] | play Moss | me hand[Moss] buffs[It]"
    )]
    [InlineData(
        """[{ "on": "Defended", "do": { "MoveCards": 1, "moveFrom": "Hand", "moveTo": "Items" } }, { "on": "OnCardResolved", "do": "MoveTriggeringCardToHand" }]""",
        "me hand[Salve Slash] buffs[It]; foe 20 | play Salve | me hand[Slash Salve] discard[]; foe 16"
    )]
    [InlineData(
        """{ "on": { "PlayedCard": "Others" }, "do": "MoveTriggeringCardToHand" }""",
        "me hand[Moss]; foe hand[] buffs[It] | play Moss | me buffs[Moss]; foe hand[]"
    )]
    [InlineData(
        """{ "RestrictHero": "CannotWieldItems", "target": "Self" }""",
        "me hand[Recall] buffs[It Moss] | play Recall -> Moss | me buffs[It Moss]"
    )]
    public void ACardIsNeverInTwoPlacesOrNone(string it, string row) =>
        Row.Check(
            row,
            $$"""
            "type": "Buff", "effects": {{it}}
            """
        );

    [Theory]
    [InlineData("turn", "foe 19")]
    [InlineData("turn, turn", "foe 18")]
    public void ABuffThatEntersInTheBuffPhaseActsOnceInIt(string plays, string after) =>
        Row.Check(
            $"me buffs[It] discard[Leech]; foe 20 | {plays} | {after}",
            """
            "type": "Buff", "turns": ["X", 1, 1], "each": { "MoveBuffsIntoPlay": 1, "moveFrom": "Discard" }
            """
        );

    /// <summary>The view would show a second card in the hand if the return were an event of its own.</summary>
    [Fact]
    public void ACardThatPlayedAnotherReturnsToTheHandOnce() =>
        Row.Check(
                "me hand[It] deck[Moss] | play It -> Moss | me hand[It] buffs[Moss] discard[]",
                """["ChronoAngler", { "on": "OnCardResolved", "do": "MoveTriggeringCardToHand" }]"""
            )
            .Events.ShouldNotContain(static it => it.Type == Events.EventType.MoveCard);
}
