public class DamageTests
{
    [Theory]
    [InlineData("me hand[Slash]; foe 20 | play Slash | foe 16; me hand[] discard[Slash]")]
    [InlineData("me hand[Slash]; foe 20 buffs[Wall] | play Slash | foe 18")]
    [InlineData("me hand[Slash]; foe 20 buffs[Wall Wall@1] | play Slash | foe 19")]
    public void AttacksTakeHealth(string row) => Row.Check(row);

    [Theory]
    [InlineData("""{ "Damage": 2, "target": "Self" }""", "me 20 hand[It] buffs[Wall] | play It | me 18")]
    [InlineData("""{ "Damage": 5, "maxAmount": 3 }""", "me hand[It]; foe 20 | play It | foe 17")]
    [InlineData("""{ "Damage": 5, "bypassReductions": true }""", "me hand[It]; foe 20 buffs[Wall] | play It | foe 15")]
    [InlineData("""{ "Damage": 1, "extraDamageHealType": "CardsPlayedThisTurn" }""", "me hand[Slash It]; foe 20 | play Slash, play It | foe 14")]
    [InlineData("""["ChooseTarget", { "Damage": 3 }]""", "me 20 hand[It]; foe 20 | play It -> me | me 17; foe 20")]
    public void AmountsAndTargets(string it, string row) => Row.Check(row, it);
}
