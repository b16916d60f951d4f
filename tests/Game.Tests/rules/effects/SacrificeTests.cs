public class SacrificeTests
{
    [Theory]
    [InlineData(
        """{ "DiscardCardToDamage": 1, "damageIncrease": 2, "numDiscards": 2 }""",
        "me hand[It Flame Spark Moss]; foe 20 | play It -> Flame Moss | foe 15; me hand[Spark]"
    )]
    [InlineData(
        """{ "DiscardCardToDamage": 0, "damageIncrease": 1, "numDiscards": 2, "cardType": "Combo", "increaseByCost": true }""",
        "me hand[It Blast Blast Moss]; foe 20 | play It | foe 15; me hand[Moss]"
    )]
    [InlineData(
        """{ "MoveCardFromHandToDeckToDamage": 1, "damageIncrease": 3 }""",
        "me hand[It Flame Moss] deck[]; foe 20 | play It -> Flame | foe 16; me hand[Moss] deck[Flame]"
    )]
    [InlineData("""{ "MoveCardFromHandToDeckToDamage": 1, "damageIncrease": 3 }""", "me hand[It]; foe 20 | play It | foe 19")]
    [InlineData(
        """{ "RemoveOwnBuffsToDamageFIXED": 1, "damageIncrease": 4, "numBuffs": 2 }""",
        "me hand[It] buffs[Moss Ember Wall]; foe 20 | play It -> Moss Wall | foe 15; me buffs[Ember]"
    )]
    [InlineData(
        """{ "RemoveOwnBuffsToDamageFIXED": 1, "damageIncrease": 4, "numBuffs": 2 }""",
        "me hand[It] buffs[Moss]; foe 20 | play It | foe 19; me buffs[]"
    )]
    [InlineData(
        """{ "RemoveOwnBuffsToDamageOrHeal": "Damage", "value": 1, "increasePerCard": 2, "numBuffs": 2 }""",
        "me hand[It] buffs[Moss Moss]; foe 20 buffs[Wall] | play It | foe 17"
    )]
    [InlineData(
        """{ "RemoveOwnBuffsToDamageOrHeal": "Damage", "value": 1, "increasePerCard": 2, "numBuffs": 2, "damageHealPerCard": true }""",
        "me hand[It] buffs[Moss Moss]; foe 20 buffs[Wall] | play It | foe 18"
    )]
    [InlineData(
        """{ "RemoveOwnBuffsToDamageOrHeal": "Heal", "value": 1, "increasePerCard": 2, "buffRemovalOptional": true }""",
        "me 20 hand[It] buffs[Moss] | play It -> none | me 21 buffs[Moss]"
    )]
    [InlineData(
        """[{ "Damage": 0, "extraDamageHealType": "ItemsInPlayX2" }, { "RemoveOwnBuffsToDamageOrHeal": "Damage", "value": 1 }]""",
        "me hand[It] items[Ring]; foe 20 | play It | foe 15"
    )] // the extra amount of the first effect stays
    [InlineData("\"NightLurker\"", "me 20 hand[It] buffs[Moss]; foe 20 | play It -> Moss | me 22 buffs[]; foe 16")]
    [InlineData("\"NightLurker\"", "me 20 hand[It] buffs[Moss]; foe 20 | play It -> none | me 20 buffs[Moss]; foe 18")]
    public void SacrificedCardsStrengthenTheEffect(string it, string row) => Row.Check(row, it);
}
