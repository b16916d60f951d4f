public class HealingTests
{
    [Theory]
    [InlineData("me 20 hand[Salve] | play Salve | me 24")]
    [InlineData("me 33 hand[Salve] | play Salve | me 35")]
    public void HealingStopsAtMaximumHealth(string row) => Row.Check(row);

    [Theory]
    [InlineData("""{ "IncreaseHealingDone": 2 }""", "me 20 hand[Salve] buffs[It] | play Salve | me 26")]
    [InlineData("""{ "IncreaseHealingReceived": 1 }""", "me 20 hand[Salve] buffs[It] | play Salve | me 25")]
    [InlineData("""{ "ReduceHealingReceived": 3, "target": "Others" }""", "me 20 hand[Salve]; foe buffs[It] | play Salve | me 21")]
    [InlineData(
        """[{ "ReduceHealingDone": 3, "target": "Others" }, { "ReduceHealingReceived": 3, "target": "Others" }]""",
        "me 20 hand[Salve]; foe buffs[It] | play Salve | me 21"
    )] // once, not twice
    [InlineData(
        """{ "on": { "HealingReceived": 4 }, "do": { "Damage": 1, "target": "Enemy" } }""",
        "me 20 hand[Salve] buffs[It]; foe 20 | play Salve | foe 19"
    )]
    [InlineData(
        """{ "on": { "HealingReceived": 4 }, "do": { "Damage": 1, "target": "Enemy" } }""",
        "me 32 hand[Salve] buffs[It]; foe 20 | play Salve | foe 20"
    )] // only 3 were healed
    public void BuffsModifyAndReactToHealing(string buff, string row) => Row.Check(row, $"\"type\": \"Buff\", \"effects\": {buff}");

    [Theory]
    [InlineData("""{ "Heal": 5, "bypassReductions": true }""", "me 20 hand[It]; foe buffs[Moss] | play It | me 25")]
    [InlineData(
        """ "type": "ComboDef", "cost": ["Fire", "Earth"], "effects": { "Heal": 4 } """,
        "me 20 hand[It Flame Guard] deck[] | play It | me 24"
    )] // paid with the last cards
    [InlineData("""{ "SetHealth": 40, "target": "Self" }""", "me 20 hand[It] | play It | me 40")]
    [InlineData("""{ "SetHealth": 0, "toStartingHealth": true, "target": "Self" }""", "me 3 hand[It] | play It | me 30")]
    public void HealthIsHealedOrSet(string it, string row) => Row.Check(row, it);
}
