public class ContinuousEffectTests
{
    [Theory]
    [InlineData("""{ "ReduceComboCost": 1 }""", "me hand[Blast Flame] buffs[It]; foe 20 | play Blast | me hand[]; foe 11")]
    [InlineData(
        """{ "ReduceComboCost": 1, "comboCost": "ThreeAndAbove" }""",
        "me hand[Blast Flame] buffs[It]; foe 20 | play Blast | me hand[Blast Flame]; foe 20"
    )]
    [InlineData(
        """{ "IncreaseComboCost": 1, "target": "Enemy" }""",
        "me hand[Blast Flame Spark]; foe 20 buffs[It] | play Blast | me hand[Blast Flame Spark]; foe 20"
    )]
    [InlineData("""{ "IncreaseCornerValues": 1 }""", "me 20 buffs[Wall It]; foe hand[Slash] | foe play Slash | me 19")]
    [InlineData("""{ "BypassDamageReduction": 1 }""", "me hand[Slash] buffs[It]; foe 20 buffs[Wall] | play Slash | foe 17")]
    [InlineData("""{ "BuffHero": "SelfDamageHealsInstead" }""", "me 20 hand[Recoil] buffs[It] | play Recoil | me 22")]
    [InlineData(
        """{ "RestrictHero": "CannotAttack", "target": "Enemy" }""",
        "me hand[Slash]; foe 20 buffs[It] | play Slash | me hand[Slash]; foe 20"
    )]
    [InlineData(
        """{ "RestrictHero": "CannotHeal", "target": "Others" }""",
        "me 20 hand[Salve]; foe buffs[It] | play Salve | me 20 discard[Salve]"
    )]
    public void ContinuousEffectsOfCardsInPlayApply(string it, string row) =>
        Row.Check(
            row,
            $$"""
            "type": "Buff", "effects": {{it}}
            """
        );

    [Fact]
    public void ItemsMayWeighMore()
    {
        Row.Check("me hand[Anvil] items[Ring] | play Anvil -> Ring | me items[Anvil] discard[Ring]");
        Row.Check(
            "me hand[Anvil] items[Ring] buffs[It] | play Anvil | me items[Ring Anvil]",
            """
            "type": "Buff", "effects": { "IncreaseItemAllowance": 1 }
            """
        );
    }

    [Fact]
    public void TheTopOfTheDiscardPileCountsAsAnyElement()
    {
        const string fits = """{ "if": { "LastDiscardedCard": "Any", "element": "Water" }, "do": { "Damage": 5 } }""";
        Row.Check("me hand[It] discard[Flame]; foe 20 | play It | foe 20", fits);
        Row.Check("me hand[It] discard[Flame] buffs[Prism]; foe 20 | play It | foe 15", fits);
    }

    [Theory]
    [InlineData(""" "element": "Air" """, "me buffs[It]; foe 20 | turn | foe 20")]
    [InlineData(""" "element": "Air" """, "me buffs[It] items[Ring]; foe 20 | turn | foe 19")]
    [InlineData(""" "tags": "Unique" """, "me buffs[It It]; foe 20 | turn | foe 19")]
    public void ABuffIsDormantWithoutItsElementOrAsASecondUniqueCopy(string trait, string row) =>
        Row.Check(row, $$""" "type": "Buff", {{trait}}, "effects": { "Damage": 1, "target": "Enemy" } """);
}
