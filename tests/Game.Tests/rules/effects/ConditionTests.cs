public class ConditionTests
{
    private const string Yes = "foe 19";
    private const string No = "foe 20";

    /// <summary>An attack for 1 that needs the condition.</summary>
    [Theory]
    [InlineData("""{ "Health": "< 10" }""", "me 9 hand[It]", Yes)]
    [InlineData("""{ "Health": "< 10" }""", "me 10 hand[It]", No)]
    [InlineData("""{ "Health": "> own", "who": "Enemy" }""", "me 10 hand[It]", Yes)]
    [InlineData("""{ "HandSize": "= 1" }""", "me hand[It Slash]", Yes)] // the played card has already left the hand
    [InlineData("""{ "DeckSize": 3, "who": "Target" }""", "me hand[It]", Yes)]
    [InlineData("""{ "BuffsInPlay": "> 1", "element": "Fire" }""", "me hand[It] buffs[Ember Moss]", No)]
    [InlineData("""{ "BuffsInPlay": "> own", "who": "Enemy" }""", "me hand[It] buffs[Ember]", No)]
    [InlineData("""{ "CardsPlayedThisTurn": 1, "cardCategory": "Attack" }""", "me hand[It]", Yes)]
    [InlineData("""{ "CardsInHand": "> 1", "cardType": "Combo" }""", "me hand[It Blast Blast Slash]", Yes)]
    [InlineData("""{ "LastDiscardedCard": "Defend" }""", "me hand[It] discard[Salve Slash]", Yes)]
    [InlineData("""{ "LastDiscardedCard": "Defend", "not": true }""", "me hand[It] discard[Salve Slash]", No)]
    [InlineData("""{ "LastDiscardedCard": "Defend", "not": true }""", "me hand[It] discard[]", No)] // an empty pile fails even the negated condition
    [InlineData("""{ "LastDiscardedCard": "Any", "notBurned": true }""", "me hand[It] discard[Ash]", No)]
    [InlineData(
        """{ "LastDiscarded": "Self", "cardCategory": "Attack", "isElement": "Fire" }""",
        "me hand[It] discard[Salve Flame Slash]",
        Yes
    )]
    [InlineData(
        """{ "LastDiscarded": "Self", "cardCategory": "Attack", "isElement": "Fire" }""",
        "me hand[It] discard[Salve Slash Flame]",
        No
    )] // the first attack decides
    [InlineData("\"DiscardIsEmpty\"", "me hand[It]", Yes)]
    [InlineData("""{ "AccessToOrders": 2 }""", "me hand[It]", Yes)]
    [InlineData("""{ "AccessToElement": "Air" }""", "me hand[It] items[Ring]", Yes)]
    [InlineData("""{ "AccessToElement": "Air", "holds": false }""", "me hand[It]", Yes)]
    [InlineData("""{ "HasElementInCommon": true }""", "me hand[It]", Yes)]
    [InlineData("""{ "AttackedSinceLastTurn": true }""", "me hand[It]", No)]
    [InlineData("""{ "Phase": "Action" }""", "me hand[It]", Yes)]
    [InlineData("\"IsMultiplayer\"", "me hand[It]", No)]
    [InlineData("\"IsNotMultiplayer\"", "me hand[It]", Yes)]
    public void AConditionDecidesWhetherAnEffectRuns(string condition, string before, string after) =>
        Row.Check($"{before}; foe 20 | play It | {after}", $$"""{ "if": {{condition}}, "do": { "Damage": 1 } }""");

    [Theory]
    [InlineData("if", No)]
    [InlineData("ifAny", Yes)]
    public void IfNeedsAllConditionsAndIfAnyNeedsOne(string check, string after) =>
        Row.Check(
            $"me hand[It]; foe 20 | play It | {after}",
            $$"""{ "{{check}}": ["IsMultiplayer", "IsNotMultiplayer"], "do": { "Damage": 1 } }"""
        );

    [Fact]
    public void BuffPhaseEffectsRunOncePerPhase() =>
        Row.Check(
            "me buffs[It Wall@1]; foe 20 | turn | foe 19",
            """
            "type": "Buff", "effects": { "if": { "Phase": "Buff" }, "do": { "Damage": 1, "target": "Enemy" } }
            """
        );

    /// <summary>The buffs in front of the card deal damage and heal before it has had its turn.</summary>
    [Theory]
    [InlineData("""{ "IncreaseDamageDone": 2, "element": "Water" }""")]
    [InlineData("""{ "IncreaseHealingDone": 2, "element": "Water" }""")]
    public void ModifiersDoNotUseUpTheBuffPhaseCondition(string modifier) =>
        Row.Check(
            "me 20 buffs[Leech Spring It]; foe 20 | turn | me 21; foe 14",
            $$""" "type": "Buff", "effects": { "if": { "Phase": "Buff" }, "do": [{ "Damage": 5, "target": "Enemy" }, {{modifier}}] } """
        );

    [Theory]
    [InlineData("foe play Slash, play It", Yes)]
    [InlineData("foe play Slash, turn, turn It", No)]
    public void AnAttackIsRememberedForOneTurn(string plays, string after) =>
        Row.Check(
            $"me hand[It]; foe 20 hand[Slash] | {plays} | {after}",
            """{ "if": { "AttackedSinceLastTurn": true }, "do": { "Damage": 1 } }"""
        );

    [Theory]
    [InlineData("""{ "Health": "< 10", "optimum": true }""", "", true)]
    [InlineData("""{ "Health": "< 9", "optimum": true }""", "", false)]
    [InlineData("""{ "Health": "< 10" }""", "", false)]
    [InlineData("""{ "CardsPlayedThisTurn": 1, "optimum": true }""", "", true)] // the card itself counts
    [InlineData("""{ "CardsPlayedThisTurn": 2, "optimum": true }""", "play Slash", true)]
    public void ACardIsOptimalWhenItsOptimumConditionHolds(string condition, string plays, bool isOptimal)
    {
        using var row = Row.Start("me 9 hand[It Slash]", $$"""{ "if": {{condition}}, "do": { "Damage": 1 } }""");
        row.Play(plays);
        row.Me.IsCardOptimal(row.Me.state.m_Hand[0]).ShouldBe(isOptimal);
    }
}
