public class DrawingTests
{
    [Theory]
    [InlineData("""{ "DrawCards": 2 }""", "me hand[It] deck[Flame Spark Moss] | play It | me hand[Flame Spark] deck[Moss]")]
    [InlineData(
        """{ "DrawCards": 2, "target": "AllOrAnyone" }""",
        "me hand[It] deck[Flame]; foe deck[Spark Moss Bolt] | play It | me hand[Flame] deck[]; foe hand[Spark Moss] deck[Bolt]"
    )]
    [InlineData("\"DrawUntilAsManyAsEnemy\"", "me hand[It] deck[Flame Spark Moss]; foe hand[Moss Moss] | play It | me hand[Flame Spark]")]
    [InlineData("\"DrawUntilAsManyAsEnemy\"", "me hand[It Bolt] deck[Flame]; foe hand[Moss] | play It | me hand[Bolt] deck[Flame]")]
    [InlineData(
        "\"DrawBasedOnBuffsInPlay\"",
        "me hand[It] buffs[Ember Ember Moss] deck[Flame Spark Moss Bolt] | play It | me hand[Flame Spark Moss]"
    )]
    [InlineData(
        """{ "DrawBasedOnBuffsInPlay": 0, "differentBuffs": true }""",
        "me hand[It] buffs[Ember Ember Moss] deck[Flame Spark Moss Bolt] | play It | me hand[Flame Spark]"
    )]
    [InlineData(
        """{ "DrawBasedOnBuffsInPlay": 0, "element": "Fire" }""",
        "me hand[It] buffs[Ember Moss] deck[Flame Spark Moss Bolt] | play It | me hand[Flame]"
    )]
    public void EffectsDrawCards(string it, string row) => Row.Check(row, it);
}
