public class AmountTests
{
    [Theory]
    [InlineData(
        """{ "DamageBasedOnCardsFrom": 1, "increasePerCard": 2, "moveFrom": "Hand", "owner": "Enemy" }""",
        "me hand[It]; foe 20 hand[Moss Moss] | play It | foe 15"
    )]
    [InlineData(
        """{ "DamageBasedOnCardsFrom": 0, "moveFrom": "Discard", "cardCategory": "Choice" }""",
        "me hand[It] discard[Moss Flame Spark]; foe 20 | play It -> Attack | foe 18"
    )]
    [InlineData(
        """{ "DamageOrHealBasedOnBuffs": "Damage", "value": 1, "target": "Enemy" }""",
        "me hand[It] buffs[Moss Moss]; foe 20 | play It | foe 17"
    )]
    [InlineData(
        """{ "DamageOrHealBasedOnBuffs": "Heal", "increasePerCard": 3, "maxAmount": 5, "target": "Self", "buffTarget": "Enemy" }""",
        "me 20 hand[It]; foe buffs[Moss Moss] | play It | me 25"
    )]
    [InlineData(
        """{ "HealBasedOnBuffRotationValue": 1, "buffTarget": "Enemy" }""",
        "me 20 hand[It]; foe buffs[Ember Ember@2] | play It -> Ember | me 24"
    )]
    public void AmountsFollowFromTheBoard(string it, string row) => Row.Check(row, it);

    [Fact]
    public void DamageIsDealtForEachExpiredBuff() =>
        Row.Check(
            "me hand[It] buffs[Ember@2 Ember@2 Leaf]; foe 20 | play It | foe 16; me buffs[]",
            """[{ "RotateBuffs": "all", "buffRotationType": "Forwards" }, { "DamageForEachBuffExpiredThisTurn": 2, "element": "Fire" }]"""
        );
}
