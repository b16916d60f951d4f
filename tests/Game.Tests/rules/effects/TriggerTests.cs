public class TriggerTests
{
    /// <summary>A buff that deals 1 damage to the opponent when its trigger fires.</summary>
    [Theory]
    [InlineData("""{ "PlayedCard": "Self", "element": "Fire" }""", "me hand[Flame Salve] buffs[It] | play Salve, play Flame", 16)]
    [InlineData("""{ "PostPlayedCard": "Others" }""", "me hand[Salve] buffs[It] | play Salve", 20)]
    [InlineData("\"Attacked\"", "me hand[Slash Salve] buffs[It] | play Slash, play Salve", 15)]
    [InlineData("\"Defended\"", "me hand[Slash Salve] buffs[It] | play Slash, play Salve", 15)]
    [InlineData("""{ "OnCardResolved": "Any", "cardCategory": "Defend" }""", "me hand[Salve] buffs[It] | play Salve", 19)]
    [InlineData("""{ "OnDamageDealt": 4 }""", "me hand[Slash] buffs[It] | play Slash", 15)]
    [InlineData("""{ "OnCardDrawn": "Self" }""", "me deck[Slash Slash] buffs[It] | turn", 18)] // two actions left, two cards drawn
    [InlineData("\"OnEmptyDeck\"", "me deck[Slash] hand[Salve] buffs[It] | turn", 19)]
    [InlineData("""{ "AnyBuffExpired": "Self", "element": "Unaligned" }""", "me buffs[It Wall@1] | turn", 19)]
    [InlineData("""{ "AnyBuffExpired": "Self", "neighbour": true }""", "me buffs[It Moss Wall@1] | turn", 20)]
    [InlineData("""{ "AnyBuffExpired": "Self", "neighbour": true }""", "me buffs[It Wall@1] | turn", 19)]
    [InlineData("\"AnyBuffLeavesPlay\"", "me buffs[It Wall@1] | turn", 19)]
    public void ABuffReactsToItsTrigger(string trigger, string play, int health) =>
        Row.Check(
            $"{play.Replace(" |", "; foe 20 |")} | foe {health}",
            $$"""
            "type": "Buff", "effects": { "on": {{trigger}}, "do": { "Damage": 1, "target": "Enemy" } }
            """
        );

    [Fact]
    public void ABuffTriggersWhenItExpires() =>
        Row.Check(
            "me buffs[It]; foe 20 | turn | foe 17; me buffs[] discard[It]",
            """
            "type": "Buff", "corners": [{ "smooth": true }], "effects": { "on": "ThisBuffExpired", "do": { "Damage": 3, "target": "Enemy" } }
            """
        );

    [Fact]
    public void ACardMayActFromTheTopOfTheDiscardPile() =>
        Row.Check(
            "me hand[Salve Flame] discard[It]; foe 20 | play Salve, play Flame | foe 16",
            """
            "type": "Attack", "tags": ["IsActiveWhenOnDiscardPile"], "effects": { "on": "Defended", "do": { "Damage": 1, "target": "Enemy" } }
            """
        );
}
