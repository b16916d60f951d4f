public class DamageTests
{
    [Theory]
    [InlineData("me hand[Slash]; foe 20 | play Slash | foe 16; me hand[] discard[Slash]")]
    [InlineData("me hand[Slash]; foe 20 buffs[Wall] | play Slash | foe 18")]
    [InlineData("me hand[Slash]; foe 20 buffs[Wall Wall@1] | play Slash | foe 19")]
    public void AttacksTakeHealth(string row) => Row.Check(row);

    [Theory]
    [InlineData("""{ "Damage": 2, "target": "Self" }""", "me 20 hand[It] buffs[Wall] | play It | me 18")] // the wall only reduces damage from other players
    [InlineData("""{ "Damage": 5, "maxAmount": 3 }""", "me hand[It]; foe 20 | play It | foe 17")]
    [InlineData("""{ "Damage": 5, "bypassReductions": true }""", "me hand[It]; foe 20 buffs[Wall] | play It | foe 15")]
    [InlineData(
        """{ "Damage": 1, "extraDamageHealType": "CardsPlayedThisTurn" }""",
        "me hand[Slash It]; foe 20 | play Slash, play It | foe 14"
    )]
    [InlineData("""{ "Damage": 0, "extraDamageHealType": "ItemsInPlayX2" }""", "me hand[It] items[Ring Anvil]; foe 20 | play It | foe 16")]
    [InlineData("""["ChooseTarget", { "Damage": 3 }]""", "me 20 hand[It]; foe 20 | play It -> me | me 17; foe 20")]
    [InlineData("""[{ "ChooseTarget": true }, { "Damage": 3 }]""", "me 20 hand[It]; foe 20 | play It | me 20; foe 17")]
    public void AmountsAndTargets(string it, string row) => Row.Check(row, it);

    [Theory]
    [InlineData("""{ "CapIncomingDamage": 3 }""", "me hand[Slash]; foe 20 buffs[It Wall] | play Slash | foe 19")] // capped, then reduced
    [InlineData("""{ "CapIncomingDamage": 3 }""", "me hand[Slash]; foe 20 buffs[Wall It] | play Slash | foe 18")] // reduced below the cap
    [InlineData("""{ "CapIncomingDamage": 0 }""", "me hand[Slash]; foe 20 buffs[It] | play Slash | foe 20")]
    [InlineData(
        """{ "IncreaseDamageDone": 2, "element": "Fire" }""",
        "me hand[Slash Flame] buffs[It]; foe 20 | play Slash, play Flame | foe 11"
    )]
    [InlineData("""{ "IncreaseDamageDone": 2, "excludeHero": true }""", "me hand[Slash] buffs[It]; foe 20 | play Slash | foe 14")]
    [InlineData("""{ "IncreaseDamageReceived": 2 }""", "me hand[Slash]; foe 20 buffs[It] | play Slash | foe 14")]
    [InlineData("""{ "ReduceDamageDone": 3 }""", "me hand[Slash] buffs[It]; foe 20 | play Slash | foe 19")]
    [InlineData("""[{ "ReduceDamageDone": 1 }, { "ReduceDamageReceived": 3 }]""", "me hand[Slash]; foe 20 buffs[It] | play Slash | foe 16")] // the effects after ReduceDamageDone are skipped on the receiving side
    [InlineData(
        """{ "ReduceDamageReceived": 2, "firstInTurn": true }""",
        "me hand[Slash Flame]; foe 20 buffs[It] | play Slash, play Flame | foe 15"
    )]
    [InlineData(
        """{ "if": { "Health": "< 10" }, "do": { "ReduceDamageReceived": 2 } }""",
        "me hand[Slash Flame]; foe 12 buffs[It] | play Slash, play Flame | foe 7"
    )]
    public void BuffsChangeDamage(string buff, string row) => Row.Check(row, $"\"type\": \"Buff\", \"effects\": {buff}");

    [Theory]
    [InlineData(
        """{ "on": { "DamageReceived": 4 }, "do": { "Heal": 1 } }""",
        "me hand[Slash Flame]; foe 20 buffs[It] | play Slash, play Flame | foe 14"
    )]
    [InlineData(
        """{ "on": "OnDamageReduced", "do": { "Damage": 1, "target": "Attacker" } }""",
        "me 20 hand[Slash]; foe 20 buffs[It] | play Slash | me 20; foe 16"
    )]
    [InlineData(
        """{ "on": { "AttackReceived": "Others" }, "do": { "Damage": 2, "target": "Attacker" } }""",
        "me 20 hand[Slash]; foe 20 buffs[It] | play Slash | me 18; foe 16"
    )]
    [InlineData(
        """{ "on": "OnKillingBlowReceived", "do": { "Heal": 5, "evenWhenDead": true } }""",
        "me hand[Slash]; foe 3 buffs[It] | play Slash | foe 5"
    )]
    public void BuffsReactToDamage(string buff, string row) => Row.Check(row, $"\"type\": \"Buff\", \"effects\": {buff}");

    [Fact]
    public void BuffsThatTriggerEachOtherEndlesslyAreStopped()
    {
        using var row = Row.Start(
            "me 20 hand[Slash] buffs[It]; foe 20 buffs[It]",
            """ "type": "Buff", "effects": { "on": "AboutToTakeDamage", "do": { "Damage": 1, "target": "Attacker" } } """
        );
        row.Play("play Slash");
        row.Errors.ShouldContain(static fault => fault.Contains("endless chain"));
        row.Board.HasGameEnded().ShouldBeTrue();
    }

    [Theory]
    [InlineData("""[{ "Damage": 2 }, { "Damage": 2, "target": "Self" }]""")]
    [InlineData("""[{ "Damage": 2, "target": "Self" }, { "Damage": 2 }]""")]
    public void WhenBothDieTheOneWhoseTurnItIsWins(string effects)
    {
        using var row = Row.Start("me 2 hand[It]; foe 2", effects);
        row.Play("play It");
        row.Me.state.GameStatus.ShouldBe(PlayerGameStatus.Winner);
        row.Foe.state.GameStatus.ShouldBe(PlayerGameStatus.Loser);
        row.ProcessLog.ShouldContain(static line => line.EndsWith("Hero: Hero is the winner!"));
    }
}
