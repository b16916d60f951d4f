public class DiscardingTests
{
    [Theory]
    [InlineData(
        """{ "Discard": 2, "discardFrom": "Hand" }""",
        "me hand[It]; foe hand[Flame Spark Moss] | play It -> Moss Flame | foe hand[Spark] discard[Flame Moss]"
    )]
    [InlineData(
        """{ "Discard": 2, "discardFrom": "Hand", "element": "Fire" }""",
        "me hand[It]; foe hand[Flame Spark Moss] | play It | foe hand[Moss] discard[Spark Flame]"
    )]
    [InlineData("""{ "Discard": 3, "discardFrom": "TopOfDeck" }""", "me hand[It]; foe deck[Flame] | play It | foe deck[] discard[Flame]")]
    [InlineData(
        """["DrawCards", { "Discard": 1, "discardFrom": "LastDrawnCard", "target": "Self" }]""",
        "me hand[It] deck[Flame Moss] | play It | me hand[] deck[Moss] discard[It Flame]"
    )]
    [InlineData(
        """{ "ReduceHandSize": 1, "target": "Others" }""",
        "me hand[It]; foe hand[Flame Spark Moss] | play It -> Flame Moss | foe hand[Spark]"
    )]
    [InlineData(
        """{ "ReduceHandSize": 1, "target": "AllOrAnyone" }""",
        "me hand[It]; foe hand[Flame Spark Moss] | play It | foe hand[Flame Spark Moss]"
    )]
    [InlineData(
        """{ "ReduceHandSize": 0, "target": "Others" }""",
        "me hand[It]; foe hand[Flame Moss] | play It -> Moss Flame | foe discard[Flame Moss]"
    )] // asks even for the whole hand
    [InlineData(
        "\"DiscardTopCardFromAttackers\"",
        "me hand[It]; foe hand[Slash] deck[Flame Moss] | foe play Slash, play It | foe deck[Moss] discard[Flame Slash]"
    )]
    public void EffectsDiscardCards(string it, string row) => Row.Check(row, it);
}
